"""Draws SVG by the library behind rsvg-convert, pixel by pixel as that does. Starting a program for each of some
thousand small pictures takes twice as long as drawing them."""

import ctypes
import math
from ctypes import byref, c_char_p, c_double, c_size_t, c_void_p
from xml.etree import ElementTree

gobject, cairo, rsvg = (ctypes.CDLL(f"lib{name}") for name in ("gobject-2.0.so.0", "cairo.so.2", "rsvg-2.so.2"))
for make in (cairo.cairo_image_surface_create, cairo.cairo_create, rsvg.rsvg_handle_new_from_data):
    make.restype = c_void_p

ARGB32 = 0


class Area(ctypes.Structure):
    _fields_ = [(side, c_double) for side in ("x", "y", "width", "height")]


def draw(picture, zoom, file):
    """Writes a PNG of an SVG's root, whose size its viewBox tells."""
    text = ElementTree.tostring(picture)
    width, height = (float(side) * zoom for side in picture.get("viewBox").split()[2:])
    drawing = c_void_p(rsvg.rsvg_handle_new_from_data(c_char_p(text), c_size_t(len(text)), None))
    pixels = c_void_p(cairo.cairo_image_surface_create(ARGB32, math.ceil(width), math.ceil(height)))
    pen = c_void_p(cairo.cairo_create(pixels))
    is_drawn = drawing and rsvg.rsvg_handle_render_document(drawing, pen, byref(Area(0, 0, width, height)), None)
    is_written = is_drawn and cairo.cairo_surface_write_to_png(pixels, c_char_p(str(file).encode())) == 0
    cairo.cairo_destroy(pen)
    cairo.cairo_surface_destroy(pixels)
    if drawing:
        gobject.g_object_unref(drawing)
    if not is_written:
        raise ValueError(f"{file} can't be drawn")

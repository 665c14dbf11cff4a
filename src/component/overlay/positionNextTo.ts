/** Position in the window, as returned by `measureInApp`. */
export type WindowFrame = readonly [left: number, top: number, width: number, height: number];

interface Size {
  width: number;
  height: number;
}

export interface PlacementArea {
  /** Vertical limits in pixels. */
  top: number;
  bottom: number;
  width: number;
}

/** Minimum distance to the sides of the window. */
export const margin = 8;

/** Calculates the position of a box next to an element: on the preferred side if there is space, and within the window. */
export const positionNextTo = (
  [left, top, width, height]: WindowFrame,
  box: Size,
  area: PlacementArea,
  side: 'below' | 'above' = 'below',
) => {
  const fitsAbove = top - box.height >= area.top;
  const fitsBelow = top + height + box.height <= area.bottom;
  const isAbove = side === 'above' ? fitsAbove : !fitsBelow;
  const middle = left + (width - box.width) / 2;
  return {
    left: Math.max(margin, Math.min(middle, area.width - margin - box.width)),
    top: isAbove ? top - box.height : top + height,
  };
};

/** Boxes must not be higher than this, so that `positionNextTo` finds a side with enough space. */
export const maxHeightNextTo = ([, top, , height]: WindowFrame, area: PlacementArea) =>
  Math.max(top - area.top, area.bottom - top - height);

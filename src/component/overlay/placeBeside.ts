/** Where something stands in the window, as `placeInWindow` tells it. */
export type Place = readonly [left: number, top: number, width: number, height: number];

interface Size {
  width: number;
  height: number;
}

export interface Room {
  /** The edges between which something may open. */
  top: number;
  bottom: number;
  width: number;
}

/** What a box keeps from the sides of the window. */
export const margin = 8;

/** Where a box opens beside its place: on the wanted side if it has room there, and never over an edge. */
export const placeBeside = (
  [left, top, width, height]: Place,
  box: Size,
  room: Room,
  side: 'below' | 'above' = 'below',
) => {
  const hasRoomAbove = top - box.height >= room.top;
  const hasRoomBelow = top + height + box.height <= room.bottom;
  const isAbove = side === 'above' ? hasRoomAbove : !hasRoomBelow;
  const middle = left + (width - box.width) / 2;
  return {
    left: Math.max(margin, Math.min(middle, room.width - margin - box.width)),
    top: isAbove ? top - box.height : top + height,
  };
};

/** The highest box that fits on either side. */
export const roomBeside = ([, top, , height]: Place, room: Room) =>
  Math.max(top - room.top, room.bottom - top - height);

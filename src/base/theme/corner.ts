/** Corner radii: `{ borderRadius: corner.card }`. Circles and pills use half of their height. */
export const corner = { tag: 4, control: 8, card: 12 };

/** How round things are: `{ borderRadius: corner.card }`. What is a circle, or ends in half of one, has half its height. */
export const corner = { tag: 4, control: 8, card: 12 };

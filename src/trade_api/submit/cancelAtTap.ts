/** Milliseconds in which a tap is still meant for the row that has gone. */
const sliding = 500;
let quietUntil = 0;

/**
 * For the button of a row that asks nothing first: once an order is cancelled, the next one slides under the finger, and
 * a second tap would take that one back too.
 */
export const cancelAtTap = async (cancel: () => Promise<unknown>) => {
  if (performance.now() < quietUntil) return;
  quietUntil = performance.now() + sliding;
  await cancel();
  quietUntil = performance.now() + sliding;
};

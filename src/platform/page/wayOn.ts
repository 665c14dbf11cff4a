/** Props that mark the primary button. Only needed in browsers. */
export const wayOn = {};

/** Continues after a completed field. Only needed in browsers. */
export const goOn = () => {};

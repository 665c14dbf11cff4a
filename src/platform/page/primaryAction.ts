/** Props that mark the primary button. Only needed in browsers. */
export const primaryAction = {};

/** Continues after a completed field. Only needed in browsers. */
export const pressPrimaryAction = () => {};

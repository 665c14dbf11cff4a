/** Props that mark the primary button: for the Enter key of browsers, and for tests on phones. */
export const primaryAction = { testID: 'primaryAction' };

/** Continues after a completed field. Only needed in browsers. */
export const pressPrimaryAction = () => {};

/** Browsers don't reveal whether a device was manipulated. */
export const secureDevice = null;

/** A browser knows of no SIM card. */
export const readSimCard = async (): Promise<void> => {};

/** Browsers have no access to the SIM card. */
export const readSimCard = async (): Promise<void> => {};

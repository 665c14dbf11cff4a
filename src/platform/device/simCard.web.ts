/** Browsers have no access to the SIM card, so its codes in `Constants` stay empty. */
export const readSimCard = async (): Promise<void> => {};

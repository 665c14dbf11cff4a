/** Browsers have no lock. */
export const confirmWithScreenLock = async (_promptMessage: string): Promise<boolean> => true;

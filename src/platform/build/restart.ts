import { reloadAppAsync } from 'expo';

/** Starts the app anew. */
export const restart = () => void reloadAppAsync();

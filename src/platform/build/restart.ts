import { reloadAppAsync } from 'expo';

/** Loads the app's code again, for example after a fatal error, or to change the text direction. */
export const restart = () => void reloadAppAsync();

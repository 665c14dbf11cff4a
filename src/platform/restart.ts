import { DevSettings } from 'react-native';

/** Starts the app anew, where the build can; elsewhere the user does. */
export const restart = () => DevSettings.reload();

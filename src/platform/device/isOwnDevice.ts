import { Platform } from 'react-native';

/**
 * Phones belong to their user. Browsers may be shared: they must not reveal who was signed in, and other people can change their
 * storage.
 */
export const isOwnDevice = Platform.OS !== 'web';

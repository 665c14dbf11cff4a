/** A text that nobody can guess. */
export { randomUUID as randomId } from 'expo-crypto';

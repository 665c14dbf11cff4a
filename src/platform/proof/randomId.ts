/** A cryptographically secure random id. */
export { randomUUID as randomId } from 'expo-crypto';

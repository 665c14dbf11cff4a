import { authenticateAsync, getEnrolledLevelAsync, SecurityLevel } from 'expo-local-authentication';

/**
 * Asks for the face, finger or passcode that unlocks the phone, as it can be borrowed. Returns false if the user cancels, and true
 * without asking if the phone has no lock.
 */
export const confirmWithScreenLock = async (promptMessage: string): Promise<boolean> => {
  if ((await getEnrolledLevelAsync()) === SecurityLevel.NONE) return true;
  return (await authenticateAsync({ promptMessage })).success;
};

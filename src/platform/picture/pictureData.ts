import { File } from 'expo-file-system';

/** Returns a rendered picture as Base64. */
export const pictureData = (address: string): Promise<string> => new File(address).base64();

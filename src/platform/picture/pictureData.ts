import { File } from 'expo-file-system';

/** A drawn picture in Base64. */
export const pictureData = (address: string): Promise<string> => new File(address).base64();

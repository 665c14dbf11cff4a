import { ImageManipulator, SaveFormat } from 'expo-image-manipulator';
import { firstValueFrom } from 'rxjs';
import { hosts, sendChange } from '@/trade_api/requests';

/** Hands a picture of the phone to our servers, for a post: others would tell their host who reads. Gives its new address. */
export const uploadPicture = async (address: string): Promise<string> => {
  const picture = await ImageManipulator.manipulate(address).renderAsync();
  const { base64 } = await picture.saveAsync({ format: SaveFormat.JPEG, compress: 0.9, base64: true });
  const { url } = await firstValueFrom(
    sendChange<{ url: string }>(`${hosts().kolApiHost}/image`, { image: base64 }),
  );
  return url;
};

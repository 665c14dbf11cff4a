import { File } from 'expo-file-system';
import { ImageManipulator, SaveFormat } from 'expo-image-manipulator';
import {
  type ImagePickerAsset,
  launchCameraAsync,
  launchImageLibraryAsync,
  requestCameraPermissionsAsync,
} from 'expo-image-picker';
import { Alert } from 'react-native';
import { $st } from '@/base/texts/translate';
import { savePicture } from '@/platform/picture/savePicture';
import { leadToSettings } from './leadToSettings';
import { type FrameOptions, pictureFrame } from './pictureFrame';
import { whileDrawn } from './whileDrawn';

export interface PickedPicture {
  path: string;
  filename: string;
  /** In bytes. */
  size: number;
  /** In Base64, when it was asked for. */
  data?: string;
}

export interface PickOptions extends FrameOptions {
  multiple?: boolean;
  maxFiles?: number;
  /** From 0 to 1. */
  compressImageQuality?: number;
  includeBase64?: boolean;
  /** The user can take a new one, too. */
  canTake?: boolean;
  /** A new one also goes to the user's photos, where these may be added to. */
  keepsTaken?: boolean;
}

/** Whether the picture is still to be taken; nothing when the user goes back. */
const askWhetherToTake = () =>
  new Promise<boolean | undefined>((resolve) => {
    const leave = () => resolve(undefined);
    Alert.alert(
      $st('pick_image_from'),
      undefined,
      [
        { text: $st('change_avatar_take_photo'), onPress: () => resolve(true) },
        { text: $st('change_avatar_select'), onPress: () => resolve(false) },
        { text: $st('button_cancel'), style: 'cancel', onPress: leave },
      ],
      { cancelable: true, onDismiss: leave },
    );
  });

const take = async ({ keepsTaken }: PickOptions) => {
  const { granted } = await requestCameraPermissionsAsync();
  if (!granted) {
    leadToSettings($st('pick_image_no_camera'));
    return null;
  }
  const { assets } = await launchCameraAsync({ mediaTypes: 'images' });
  if (keepsTaken) for (const { uri } of assets ?? []) await savePicture(uri).catch(() => false);
  return assets;
};

const choose = async (options: PickOptions) => {
  const { multiple: allowsMultipleSelection, canTake } = options;
  const isNew = canTake ? await askWhetherToTake() : false;
  if (isNew === undefined) return [];
  const pictures = isNew
    ? await take(options)
    : (await launchImageLibraryAsync({ mediaTypes: 'images', allowsMultipleSelection })).assets;
  return pictures ?? [];
};

/** Drawn anew, a picture tells neither where it was taken nor by which phone. */
const draw = async (
  { uri: from, fileName }: ImagePickerAsset,
  options: PickOptions,
): Promise<PickedPicture> => {
  const picture = await ImageManipulator.manipulate(from).renderAsync();
  const { part, size } = pictureFrame(picture, options);
  const drawn = await ImageManipulator.manipulate(picture).crop(part).resize(size).renderAsync();
  const { uri, base64 } = await drawn.saveAsync({
    format: SaveFormat.JPEG,
    compress: options.compressImageQuality ?? 0.8,
    base64: options.includeBase64,
  });
  return {
    path: uri,
    filename: (fileName ?? 'picture.jpg').replace(/\.\w+$/, '.jpg'),
    size: new File(uri).size ?? 0,
    data: base64,
  };
};

/** Lets the user choose pictures of the phone; none when they go back. */
export const pickPictures = async (options: PickOptions): Promise<PickedPicture[]> => {
  const pictures = await choose(options);
  return await whileDrawn(pictures.map((picture) => draw(picture, options)));
};

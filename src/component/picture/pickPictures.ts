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
import { calculateCrop, type CropOptions } from './calculateCrop';
import { offerAppSettings } from './offerAppSettings';
import { withLoadingHud } from './withLoadingHud';

export interface PickedPicture {
  path: string;
  filename: string;
  /** Bytes. */
  size: number;
  /** Base64, if requested. */
  data?: string;
}

export interface PickOptions extends CropOptions {
  multiple?: boolean;
  /** Checked only by `commonPickImage`, which rejects a selection of more pictures. */
  maxFiles?: number;
  /** From 0 to 1. */
  compressImageQuality?: number;
  includeBase64?: boolean;
  /** The user can also take a new picture. */
  canTake?: boolean;
  /** Saves a new picture to the user's photos, if permitted. */
  keepsTaken?: boolean;
}

/** Whether to take a new picture. Undefined if the user cancels. */
const askWhetherToTake = () =>
  new Promise<boolean | undefined>((resolve) => {
    const cancel = () => resolve(undefined);
    Alert.alert(
      $st('pick_image_from'),
      undefined,
      [
        { text: $st('change_avatar_take_photo'), onPress: () => resolve(true) },
        { text: $st('change_avatar_select'), onPress: () => resolve(false) },
        { text: $st('button_cancel'), style: 'cancel', onPress: cancel },
      ],
      { cancelable: true, onDismiss: cancel },
    );
  });

const takePicture = async ({ keepsTaken }: PickOptions) => {
  const { granted } = await requestCameraPermissionsAsync();
  if (!granted) {
    offerAppSettings($st('pick_image_no_camera'));
    return null;
  }
  const { assets } = await launchCameraAsync({ mediaTypes: 'images' });
  // A picture that can't be saved is still used.
  if (keepsTaken) for (const { uri } of assets ?? []) await savePicture(uri).catch(() => false);
  return assets;
};

const selectPictures = async (options: PickOptions) => {
  const { multiple: allowsMultipleSelection, canTake } = options;
  const takesNewPicture = canTake ? await askWhetherToTake() : false;
  if (takesNewPicture === undefined) return [];
  const pictures = takesNewPicture
    ? await takePicture(options)
    : (await launchImageLibraryAsync({ mediaTypes: 'images', allowsMultipleSelection })).assets;
  return pictures ?? [];
};

/** Rendering the picture again removes metadata such as location and device. */
const renderCopy = async (
  { uri: originalUri, fileName }: ImagePickerAsset,
  options: PickOptions,
): Promise<PickedPicture> => {
  const picture = await ImageManipulator.manipulate(originalUri).renderAsync();
  const { part, size } = calculateCrop(picture, options);
  const rendered = await ImageManipulator.manipulate(picture).crop(part).resize(size).renderAsync();
  const { uri, base64 } = await rendered.saveAsync({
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

/** Lets the user select pictures on the device. Empty if the user cancels. */
export const pickPictures = async (options: PickOptions): Promise<PickedPicture[]> => {
  const pictures = await selectPictures(options);
  return await withLoadingHud(pictures.map((picture) => renderCopy(picture, options)));
};

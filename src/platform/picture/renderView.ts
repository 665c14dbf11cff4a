import { PixelRatio, Platform, type View } from 'react-native';
import { captureRef } from 'react-native-view-shot';

interface Size {
  width: number;
  height: number;
  /** File name. */
  name?: string;
}

/** Pixels per point, the same on all devices. */
const pixelRatio = 3;

/** Converts to the units of `captureRef`: pixels on Android, points on iOS. */
const toCaptureUnits = (length: number) =>
  (length * pixelRatio) / (Platform.OS === 'ios' ? PixelRatio.get() : 1);

/** Renders a view as a JPEG file, and returns its address. Pass the view's actual size, even if it is displayed smaller. */
export const renderView = (view: View, { width, height, name }: Size): Promise<string> =>
  captureRef(view, {
    format: 'jpg',
    quality: 1,
    width: toCaptureUnits(width),
    height: toCaptureUnits(height),
    ...(name !== undefined && { fileName: name }),
  });

import { PixelRatio, Platform, type View } from 'react-native';
import { captureRef } from 'react-native-view-shot';

interface Size {
  width: number;
  height: number;
  /** Of its file. */
  name?: string;
}

/** Dots for each point: sharp on every screen, whatever the phone's own has. */
const sharpness = 3;

/** Android is told the dots, iOS the points that have as many on its screen. */
const dots = (length: number) => (length * sharpness) / (Platform.OS === 'ios' ? PixelRatio.get() : 1);

/** A view as a picture, by the address of its file. `size` is the view's own, also where it is shown smaller. */
export const drawView = (view: View, { width, height, name }: Size): Promise<string> =>
  captureRef(view, {
    format: 'jpg',
    quality: 1,
    width: dots(width),
    height: dots(height),
    ...(name !== undefined && { fileName: name }),
  });

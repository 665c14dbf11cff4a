import { PixelRatio, Platform, type View } from 'react-native';
import { captureRef } from 'react-native-view-shot';

interface Size {
  width: number;
  height: number;
  /** Of its file. */
  name?: string;
}

/** How many dots a picture has for each point of the view, whatever phone has drawn it. */
const sharpness = 3;

/** A picture's length as the phone wants it: Android in dots, iOS in points of its own screen. */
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

/*
 * Shows a picture with a notice below it in a root sheet. The options pass through unchanged, and
 * the sheet supplies the `onDismiss` with which the buttons of the notice close it.
 */
import { Image, type ImageSourcePropType, View } from 'react-native';
import type { Theme } from '@/base/theme/theme';
import type { SnapPoint } from '../sheet/appSheet';
import { ShowRootSheet } from './ShowRootSheet';
import type { SheetAction } from '../sheet/SheetFoot';
import { SingleAlertView } from './SingleAlertView';

interface Options {
  theme: Theme;
  title: string;
  content: string;
  actions: SheetAction[];
  img: ImageSourcePropType;
  /**
   * Width and height set the box of the picture, which is scaled to fit without distortion: a 200
   * by 100 picture in a 100 by 100 box is drawn at 100 by 50.
   */
  imgWidth: number;
  imgHeight: number;
}

const BannerAlertView = ({ img, imgWidth, imgHeight, ...alert }: Options & { onDismiss: () => void }) => (
  <View style={{ flex: 1, backgroundColor: alert.theme.card }}>
    <Image
      accessible={false}
      source={img}
      resizeMode="contain"
      style={{ width: imgWidth, height: imgHeight, alignSelf: 'center' }}
    />
    <SingleAlertView {...alert} />
  </View>
);

/** A notice under a picture, in a sheet above everything. */
export const ShowRootBannerAlert = (options: Options, snapPoints: SnapPoint[]) =>
  ShowRootSheet({
    theme: options.theme,
    snapPoints,
    // Created once per call, so React sees the same component type on every render and keeps its
    // state.
    ContentFC: ({ onDismiss }) => <BannerAlertView {...options} onDismiss={onDismiss} />,
  });

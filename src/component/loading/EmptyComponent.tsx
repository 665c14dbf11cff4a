import { Image, type ImageSourcePropType, type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { Drawing, type DrawingName } from '@/component/drawing/Drawing';
import { useAnnouncement } from '@/component/text/ErrorText';
import { liveRegion } from '@/component/text/useAnnounceOnce';
import { Constants } from '@/platform/build/constants';

interface Props {
  text: string;
  /** Reason of an error. */
  reason?: string;
  /** Illustration of the missing content. Omit it for errors: these show a plug if they have a retry button. */
  drawing?: DrawingName;
  /** Replaces the drawing. */
  image?: ImageSourcePropType;
  imageScale?: number;
  /** Default: true, except in the Dunra edition. */
  showImage?: boolean;
  buttonText?: string;
  onPress?: () => void;
  /** The button's action is in progress. */
  isBusy?: boolean;
  /** Colors of the button and its text. */
  pressBgColor?: string;
  pressTextColor?: string;
  style?: StyleProp<ViewStyle>;
}

/** Shown instead of an empty list or page, with an optional button. */
export const EmptyComponent = ({ text, reason, drawing, image, imageScale = 1, ...props }: Props) => {
  const { showImage = !Constants.isDunra, buttonText, onPress, isBusy, ...appearance } = props;
  const { pressBgColor, pressTextColor, style } = appearance;
  const defaultStyle = useStyle(styles);
  const theme = useTheme();
  // iPhones only announce empty search results: other lists may be empty while the user looks elsewhere.
  useAnnouncement(drawing === 'search' ? text : undefined);
  const imageSize = 120 * imageScale;
  // Errors, which have no drawing, get a less prominent button.
  const [fill, textColor] = drawing ? [theme.action, theme.whiteFont] : [theme.fill, theme.accent];
  return (
    <View style={[defaultStyle.column, style]}>
      {showImage &&
        (image ? (
          <Image source={image} accessible={false} style={{ width: imageSize, height: imageSize }} />
        ) : (
          <Drawing name={drawing ?? (onPress ? 'plug' : 'sheet')} scale={imageScale} />
        ))}
      <Text {...liveRegion(true)} style={defaultStyle.text}>
        {text}
      </Text>
      {Boolean(reason) && <Text style={defaultStyle.why}>{reason}</Text>}
      {buttonText !== undefined && onPress && (
        <VButton
          type={VButtonType.primary}
          text={buttonText}
          onPress={onPress}
          loading={isBusy}
          loadingColor={pressTextColor ?? textColor}
          style={[defaultStyle.button, { backgroundColor: pressBgColor ?? fill }]}
          textStyle={{ fontSize: 16, color: pressTextColor ?? textColor }}
        />
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  column: { alignItems: 'center' },
  text: {
    maxWidth: 280,
    marginTop: 8,
    ...font.body,
    color: t.accentSub,
    textAlign: 'center',
  },
  why: { maxWidth: 280, marginTop: 4, ...font.label, color: t.secondary, textAlign: 'center' },
  button: { marginTop: 16, minHeight: 44, minWidth: 168 },
}));

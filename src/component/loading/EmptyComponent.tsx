import { Image, type ImageSourcePropType, type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { Drawing, type DrawingName } from '@/component/drawing/Drawing';
import { useAnnounced } from '@/component/text/ErrorText';
import { liveRegion } from '@/component/text/useHeardOnce';
import { Constants } from '@/platform/build/constants';

interface Props {
  text: string;
  /** Why it is so, as far as an error tells. */
  why?: string;
  /** A picture of what would be here. Without one, the view tells of a failure, and its button tries again. */
  drawing?: DrawingName;
  image?: ImageSourcePropType;
  imageScale?: number;
  showImage?: boolean;
  buttonText?: string;
  onPress?: () => void;
  /** What the button does is under way. */
  isBusy?: boolean;
  pressBgColor?: string;
  pressTextColor?: string;
  style?: StyleProp<ViewStyle>;
}

/** A list or a page with nothing to show, and perhaps a way on. */
export const EmptyComponent = ({ text, why, drawing, image, imageScale = 1, ...props }: Props) => {
  const { showImage = !Constants.isDunra, buttonText, onPress, isBusy, ...look } = props;
  const { pressBgColor, pressTextColor, style } = look;
  const own = useStyle(styles);
  const theme = useTheme();
  // Other lists are also empty while nobody looks at them.
  useAnnounced(drawing === 'search' ? text : undefined);
  const side = 120 * imageScale;
  const [fill, ink] = drawing ? [theme.action, theme.whiteFont] : [theme.fill, theme.accent];
  return (
    <View style={[own.column, style]}>
      {showImage &&
        (image ? (
          <Image source={image} accessible={false} style={{ width: side, height: side }} />
        ) : (
          <Drawing name={drawing ?? (onPress ? 'plug' : 'sheet')} scale={imageScale} />
        ))}
      <Text {...liveRegion(true)} style={own.text}>
        {text}
      </Text>
      {Boolean(why) && <Text style={own.why}>{why}</Text>}
      {buttonText !== undefined && onPress && (
        <VButton
          type={VButtonType.primary}
          text={buttonText}
          onPress={onPress}
          loading={isBusy}
          loadingColor={pressTextColor ?? ink}
          style={[own.button, { backgroundColor: pressBgColor ?? fill }]}
          textStyle={{ fontSize: 16, color: pressTextColor ?? ink }}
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

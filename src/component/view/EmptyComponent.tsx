/*
 * Shows a centred message with an optional picture above it and an optional button below. The
 * picture is the caller's image or, without one, an icon on a disc. The button needs both a label
 * and a handler, and is left out if either is missing. Its colours come from the theme unless the
 * caller passes others.
 */
import FileSearch from 'lucide-react-native/icons/file-search';
import { Image, type ImageSourcePropType, type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { Constants } from '@/platform/constants';
import { VButton, VButtonType } from '../button/VButton';

interface Props {
  text: string;
  image?: ImageSourcePropType;
  imageScale?: number;
  showImage?: boolean;
  buttonText?: string;
  onPress?: () => void;
  pressBgColor?: string;
  pressTextColor?: string;
  style?: StyleProp<ViewStyle>;
}

/** A list or a page with nothing to show, and perhaps a way on. */
export const EmptyComponent = ({ text, image, imageScale = 1, ...props }: Props) => {
  // `showImage` has a default that depends on `Constants.isDunra`, but a value passed by the
  // caller wins in either case.
  const { showImage = !Constants.isDunra, buttonText, onPress, pressBgColor, pressTextColor, style } = props;
  const own = useStyle(styles);
  const theme = useTheme();
  // All sizes of the picture derive from this side, so its proportions stay the same. At a scale
  // of 1 it is 122, the disc 91.5 and the icon 36.6.
  const side = 122 * imageScale;
  return (
    <View style={[own.column, style]}>
      {showImage && (
        <View style={[own.picture, { width: side, height: side }]}>
          {image ? (
            <Image source={image} accessible={false} style={{ width: side, height: side }} />
          ) : (
            <View style={[own.disc, { width: side * 0.75, height: side * 0.75, borderRadius: side }]}>
              <FileSearch size={side * 0.3} strokeWidth={1.5} color={theme.secondarySub} />
            </View>
          )}
        </View>
      )}
      <Text style={own.text}>{text}</Text>
      {buttonText !== undefined && onPress && (
        <VButton
          type={VButtonType.primary}
          text={buttonText}
          onPress={onPress}
          style={[own.button, { backgroundColor: pressBgColor ?? theme.divider }]}
          textStyle={{ fontSize: 16, color: pressTextColor ?? theme.accent }}
        />
      )}
    </View>
  );
};

/**
 * Holds what depends on the theme alone. Sizes and button colours that vary with the props are set
 * inline above.
 */
const styles = createStyles((t) => ({
  column: { alignItems: 'center' },
  picture: { alignItems: 'center', justifyContent: 'center' },
  disc: { alignItems: 'center', justifyContent: 'center', backgroundColor: t.bgSub },
  text: { marginTop: 8, fontSize: 14, lineHeight: 20, color: t.accentSub, textAlign: 'center' },
  button: { marginTop: 16, minHeight: 44, minWidth: 168 },
}));

import X from 'lucide-react-native/icons/x';
import { use } from 'react';
import { Image, type ImageSourcePropType, type ImageStyle, Text } from 'react-native';
import type { StyleProp, TextStyle, ViewStyle } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { LoadingRing } from '@/component/loading/LoadingRing';
import { primaryAction } from '@/platform/page/primaryAction';
import { actionLabel } from './actionLabel';
import { ButtonSurface } from './buttonSurface';
import { TouchableOpacity } from './TouchableOpacity';

export enum VButtonType {
  /** At most one on each page or sheet, as the Enter key presses it. */
  primary = 'primary',
  /** For all other actions. */
  default = 'default',
  /** Looks like `default`, for buttons that cancel something. */
  cancel = 'cancel',
  /** Shows a cross if it has no text. */
  close = 'close',
}

interface Props {
  type?: VButtonType;
  text?: string;
  /** Names the row of the button for screen readers, if the page has several buttons with the same text. */
  owner?: string;
  onPress?: () => void;
  style?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
  disabled?: boolean;
  /** Shows a ring, and ignores taps. */
  loading?: boolean;
  loadingColor?: string;
  leftImage?: ImageSourcePropType;
  leftImageStyle?: StyleProp<ImageStyle>;
  /** As wide as its container. */
  block?: boolean;
}

export const VButton = ({
  type = VButtonType.default,
  text = '',
  owner,
  onPress,
  style,
  textStyle,
  ...props
}: Props) => {
  const { disabled = false, loading = false, loadingColor, leftImage, leftImageStyle, block = false } = props;
  const theme = useTheme();
  const ownStyle = useStyle(styles);
  const st = useStr();
  const isPrimary = type === VButtonType.primary;
  // Grey buttons would be invisible on a card.
  const isRaised = use(ButtonSurface) === 'card' && !isPrimary;
  const color = isPrimary ? theme.whiteFont : theme.accent;
  const isIconOnly = type === VButtonType.close && !text;
  const name = text || (isIconOnly ? st('common_close') : '');

  return (
    <TouchableOpacity
      role="button"
      {...(isPrimary && primaryAction)}
      aria-label={name ? actionLabel(name, owner) : undefined}
      aria-busy={loading}
      disabled={disabled || loading}
      onPress={onPress}
      style={[
        ownStyle.button,
        ownStyle[type],
        isRaised && ownStyle.raised,
        block && ownStyle.block,
        disabled && ownStyle.disabled,
        style,
      ]}
    >
      {loading && <LoadingRing size={20} color={loadingColor ?? color} />}
      {leftImage && <Image source={leftImage} style={[ownStyle.image, leftImageStyle]} />}
      {isIconOnly && <X size={20} color={color} />}
      {text !== '' && (
        <Text style={[ownStyle.text, { color }, disabled && ownStyle.disabledText, textStyle]}>{text}</Text>
      )}
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  button: {
    minHeight: 48,
    paddingHorizontal: 16,
    paddingVertical: 8,
    gap: 8,
    borderRadius: corner.control,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
  },
  primary: { backgroundColor: t.action },
  default: { backgroundColor: t.fill },
  cancel: { backgroundColor: t.fill },
  close: { backgroundColor: t.fill },
  raised: { backgroundColor: t.raised },
  block: { alignSelf: 'stretch' },
  disabled: { backgroundColor: t.divider },
  text: { ...font.large, fontWeight: '600', textAlign: 'center', flexShrink: 1 },
  disabledText: { color: t.secondarySub },
  image: { width: 20, height: 20 },
}));

// Spare: not used by any page at present.

import type { StyleProp, TextStyle, ViewStyle } from 'react-native';
import type { Theme } from '@/base/theme/theme';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VText } from '@/component/text/VText';

interface Props {
  text: string;
  /**
   * The only source of the checked state and the colours. The button keeps no state, so it changes
   * only when the caller passes a new value.
   */
  active: boolean;
  /**
   * Also called when the button is already active.
   */
  onPress: () => void;
  theme: Theme;
  /**
   * Applied after the defaults, so it can replace the equal width (`flex: 1`) or the height of 40.
   */
  style?: StyleProp<ViewStyle>;
  /**
   * Overrides the font size and also the colour that depends on `active`.
   */
  textStyle?: StyleProp<TextStyle>;
}

/** One of several equally wide radio buttons in a row. */
export const RadioButton = ({ text, active, onPress, theme, style, textStyle }: Props) => (
  <TouchableOpacity
    role="radio"
    aria-checked={active}
    onPress={onPress}
    style={[
      {
        flex: 1,
        height: 40,
        alignItems: 'center',
        justifyContent: 'center',
        borderWidth: 1,
        borderRadius: 5,
        borderColor: active ? theme.velkor : theme.fill,
        backgroundColor: theme.bgUI,
      },
      style,
    ]}
  >
    <VText
      fontWeight="bold"
      style={[{ fontSize: 12, color: active ? theme.link : theme.accentSub }, textStyle]}
    >
      {text}
    </VText>
  </TouchableOpacity>
);

import { type StyleProp, type TextStyle, View, type ViewStyle } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton, VButtonType } from './VButton';

export interface ButtonAction {
  text: string;
  onPress?: () => void;
  loading?: boolean;
  disabled?: boolean;
  /** By default, the last button is the primary one. */
  type?: VButtonType;
  style?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
}

interface Props {
  actions: readonly ButtonAction[];
  style?: StyleProp<ViewStyle>;
}

/**
 * React key of a button: its text without digits. So a button such as "Sell for 100.5 USDT" stays mounted while the amount
 * changes, and a press in progress isn't lost. A button with another text does something else, and must not take over that press.
 */
const keyOf = (text: string) => text.replace(/[\d.,\s]/g, '');

/**
 * Buttons of a sheet, dialog or form. The main button comes last, and has the longer text, as it says what happens. So the first
 * of two buttons gets only a third of the width, or more if its text needs it.
 */
export const ButtonRow = ({ actions, style }: Props) => {
  const defaultStyle = useStyle(styles);
  return (
    <View style={[defaultStyle.row, style]}>
      {actions.map(({ style: buttonStyle, ...action }, index) => (
        <VButton
          key={keyOf(action.text)}
          type={index === actions.length - 1 ? VButtonType.primary : VButtonType.default}
          {...action}
          style={[
            defaultStyle.button,
            actions.length === 2 && index === 0 ? defaultStyle.first : defaultStyle.flexible,
            buttonStyle,
          ]}
        />
      ))}
    </View>
  );
};

const styles = createStyles(() => ({
  row: { flexDirection: 'row', gap: 12 },
  // Less padding than other buttons have, for long texts on narrow phones.
  button: { paddingHorizontal: 8 },
  first: { minWidth: '32%', maxWidth: '50%' },
  flexible: { flex: 1 },
}));

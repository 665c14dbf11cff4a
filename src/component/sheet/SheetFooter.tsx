import { type StyleProp, type TextStyle, View, type ViewStyle } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { Constants } from '@/platform/build/constants';

export interface SheetAction {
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
  actions: readonly SheetAction[];
  style?: StyleProp<ViewStyle>;
}

/** Longest text of a button that is half as wide as the main one, such as "Cancel". */
const maxShortText = 12;

/** Buttons at the bottom of a sheet. Beside a short one, the main button gets more space, as its text says what happens. */
export const SheetFooter = ({ actions, style }: Props) => {
  const defaultStyle = useStyle(styles);
  const [first, ...others] = actions;
  const isFirstShort = others.length === 1 && first !== undefined && first.text.length <= maxShortText;
  return (
    <View style={[defaultStyle.footer, style]}>
      {actions.map(({ style: buttonStyle, ...action }, index) => (
        <VButton
          key={action.text}
          type={index === actions.length - 1 ? VButtonType.primary : VButtonType.default}
          {...action}
          style={[defaultStyle.button, isFirstShort && index === 1 && defaultStyle.main, buttonStyle]}
        />
      ))}
    </View>
  );
};

const styles = createStyles(() => ({
  footer: {
    flexDirection: 'row',
    gap: 12,
    paddingHorizontal: 16,
    paddingTop: 12,
    paddingBottom: Constants.bottomOffset,
  },
  // Less padding than other buttons have, for long texts on narrow phones.
  button: { flex: 1, paddingHorizontal: 8 },
  main: { flex: 2 },
}));

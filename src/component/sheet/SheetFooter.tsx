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

/** Buttons at the bottom of a sheet. */
export const SheetFooter = ({ actions, style }: Props) => {
  const defaultStyle = useStyle(styles);
  return (
    <View style={[defaultStyle.footer, style]}>
      {actions.map(({ style: buttonStyle, ...action }, index) => (
        <VButton
          key={action.text}
          type={index === actions.length - 1 ? VButtonType.primary : VButtonType.default}
          {...action}
          style={[defaultStyle.button, buttonStyle]}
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
}));

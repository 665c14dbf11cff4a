import { type StyleProp, type TextStyle, View, type ViewStyle } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { Constants } from '@/platform/build/constants';

export interface SheetAction {
  text: string;
  onPress?: () => void;
  loading?: boolean;
  disabled?: boolean;
  /** The last one is the way on, unless told otherwise. */
  type?: VButtonType;
  style?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
}

interface Props {
  actions: readonly SheetAction[];
  style?: StyleProp<ViewStyle>;
}

/** The buttons at the foot of a sheet, within reach of the thumb. */
export const SheetFooter = ({ actions, style }: Props) => {
  const own = useStyle(styles);
  return (
    <View style={[own.foot, style]}>
      {actions.map(({ style: buttonStyle, ...action }, index) => (
        <VButton
          key={action.text}
          type={index === actions.length - 1 ? VButtonType.primary : VButtonType.default}
          {...action}
          style={[own.button, buttonStyle]}
        />
      ))}
    </View>
  );
};

const styles = createStyles(() => ({
  foot: {
    flexDirection: 'row',
    gap: 12,
    paddingHorizontal: 16,
    paddingTop: 12,
    paddingBottom: Constants.bottomOffset,
  },
  // Words of some length find room in half a narrow phone.
  button: { flex: 1, paddingHorizontal: 8 },
}));

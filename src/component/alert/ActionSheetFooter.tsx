import { type StyleProp, type TextStyle, View, type ViewStyle } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useStr } from '@/base/texts/translate';
import { Constants } from '@/platform/constants';
import { VButton, VButtonType } from '../button/VButton';

interface Props {
  onCancel?: () => void;
  onCommit?: () => void;
  cancelText?: string;
  commitText?: string;
  submitting?: boolean;
  enableCommit?: boolean;
  style?: StyleProp<ViewStyle>;
  cancelStyle?: StyleProp<ViewStyle>;
  confirmStyle?: StyleProp<ViewStyle>;
  cancelTextStyle?: StyleProp<TextStyle>;
}

/** The foot of a sheet: back, or on. */
export const ActionSheetFooter = ({
  onCancel,
  onCommit,
  submitting,
  enableCommit = true,
  ...props
}: Props) => {
  const style = useStyle(styles);
  const st = useStr();
  return (
    <View style={[style.row, props.style]}>
      <VButton
        type={VButtonType.default}
        text={props.cancelText ?? st('trade_cancel')}
        onPress={onCancel}
        style={[style.cancel, props.cancelStyle]}
        textStyle={[style.cancelText, props.cancelTextStyle]}
      />
      <VButton
        type={VButtonType.primary}
        text={props.commitText ?? st('trade_enter')}
        onPress={onCommit}
        loading={submitting}
        disabled={!enableCommit}
        style={[style.commit, props.confirmStyle]}
      />
    </View>
  );
};

const styles = createStyles((t) => ({
  row: {
    width: '100%',
    minHeight: 46,
    flexDirection: 'row',
    justifyContent: 'space-between',
    marginTop: 12,
    marginBottom: Constants.bottomOffset,
  },
  cancel: { flex: 1, marginEnd: 20, backgroundColor: t.divider },
  cancelText: { color: t.accent },
  commit: { flex: 1 },
}));

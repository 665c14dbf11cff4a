/*
 * Draws the full-width button that starts a transfer; its caller owns the state and handles the
 * press.
 */
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';

interface Props {
  disabled: boolean;
  loading: boolean;
  onConfirm: () => void;
}

/** Button for internal transfers to another user. */
export const InnerWithdrawAction = ({ disabled, loading, onConfirm }: Props) => {
  const { divider, action, whiteFont } = useTheme();
  // The background depends on `disabled` alone, so a button that is loading but not disabled keeps
  // the action colour.
  return (
    <VButton
      type={VButtonType.primary}
      text={useStr()('transfer')}
      block
      disabled={disabled}
      loading={loading}
      loadingColor={whiteFont}
      onPress={onConfirm}
      style={{ backgroundColor: disabled ? divider : action }}
    />
  );
};

import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ErrorText } from '@/component/text/ErrorText';
import { RefreshBalancesFull } from '@/wallet/balances/fullBalance';

/** Stands in the place of balances that could not be had, and asks for them again. */
export const BalancesFailed = () => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <TouchableOpacity hitSlop={12} onPress={RefreshBalancesFull} style={style.place}>
      <ErrorText style={style.text}>{st('list_load_failed')}</ErrorText>
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  place: { flexShrink: 1 },
  text: { ...font.body, color: t.secondary, textAlign: 'center' },
}));

import { Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import type { TopUp } from './useTopUp';

/** Replaces the order button while the account is empty: opens the quickest way to add funds. */
export const TransferButton = ({ topUp: { text, why, isBusy, onPress } }: { topUp: TopUp }) => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <>
      {why && <Text style={style.why}>{st(why)}</Text>}
      <VButton block type={VButtonType.primary} text={st(text)} loading={isBusy} onPress={onPress} />
    </>
  );
};

const styles = createStyles((t) => ({
  why: { ...font.label, color: t.secondary },
}));

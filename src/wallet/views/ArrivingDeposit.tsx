/*
 * Shows the amount of an arriving deposit above a link to the history, opened for deposits, and
 * takes no space while the hook returns no amount.
 */
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ForwardLink } from '@/component/button/ForwardLink';
import { useArrivingDeposit } from '@/wallet/history/arrivingDeposit';

/** Announces a deposit that should arrive soon, with a link to its status. */
export const ArrivingDeposit = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { arrivingAmount } = useArrivingDeposit();
  // Must stay below the hooks: React needs the same hooks in the same order in each render, also
  // when an amount appears or disappears later.
  if (!arrivingAmount) return null;
  return (
    <View style={style.column}>
      <Text style={style.headline}>{st('deposit_coming', { amount: arrivingAmount })}</Text>
      <ForwardLink
        text={st('deposit_coming_show')}
        onPress={() => navigate('dwHistory', { type: 'deposit' })}
      />
    </View>
  );
};

const styles = createStyles((t) => ({
  column: { alignItems: 'center' },
  headline: { ...font.figure, fontWeight: '600', color: t.accent, textAlign: 'center' },
}));

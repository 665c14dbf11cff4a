import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ForwardLink } from '@/component/button/ForwardLink';
import { useComingDeposit } from '@/wallet/history/comingDeposit';

interface Props {
  /** Stands there until it is known whether anything comes. */
  toCome: ReactNode;
  /** Where nothing does. */
  children: ReactNode;
}

/** A deposit that is on its way, and the way to how far it is. */
export const ComingDeposit = ({ toCome, children }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { coming, isAwaited } = useComingDeposit();
  if (!coming) return isAwaited ? toCome : children;
  return (
    <View style={style.column}>
      <Text style={style.headline}>{st('deposit_coming', { amount: coming })}</Text>
      <ForwardLink text={st('deposit_coming_show')} onPress={() => navigate('dwHistory')} />
    </View>
  );
};

const styles = createStyles((t) => ({
  // As high as what it takes the place of.
  column: { minHeight: 84, alignItems: 'center' },
  headline: { ...font.figure, fontWeight: '600', color: t.accent, textAlign: 'center' },
}));

import type { StyleProp, ViewStyle } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { HorizontalTips } from '@/component/layout/HorizontalTips';
import { useBalancesStale } from '@/wallet/balances/fullBalance';

interface Props {
  /** Whether there are figures from before. */
  isKnown: boolean;
  style?: StyleProp<ViewStyle>;
}

/** Says that the balances on a page are old, or missing. They are asked for again without a word. */
export const BalancesNotice = ({ isKnown, style }: Props) => {
  const st = useStr();
  if (!useBalancesStale()) return null;
  return <HorizontalTips text={st(isKnown ? 'assets_stale' : 'assets_failed')} style={style} />;
};

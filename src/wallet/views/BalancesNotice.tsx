import type { StyleProp, ViewStyle } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { HorizontalTips } from '@/component/layout/HorizontalTips';
import { useBalancesStale } from '@/wallet/balances/fullBalance';

interface Props {
  /** Earlier balances are shown. */
  isKnown: boolean;
  style?: StyleProp<ViewStyle>;
}

/** Notice that the balances on a page are outdated or missing. They are requested again automatically. */
export const BalancesNotice = ({ isKnown, style }: Props) => {
  const st = useStr();
  if (!useBalancesStale()) return null;
  return <HorizontalTips text={st(isKnown ? 'assets_stale' : 'assets_failed')} style={style} />;
};

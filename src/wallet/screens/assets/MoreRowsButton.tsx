/*
 * Reuses `SmallBalanceSwapButton` without its icon, and passes the section's `key` to
 * `BalanceGroupPage` as the group to show.
 */
import type { StyleProp, ViewStyle } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import type { BalanceSection } from '@/wallet/balances/sections';
import { SmallBalanceSwapButton } from './SmallBalanceSwapButton';

interface Props {
  section: BalanceSection;
  style?: StyleProp<ViewStyle>;
}

/** Opens all rows of a section. Looks like the button that converts small balances. */
export const MoreRowsButton = ({ section: { key, count, data }, style }: Props) => {
  const st = useStr();
  // The number of loaded rows is only used if `count` is null or undefined; a `count` of 0 is
  // kept.
  return (
    <SmallBalanceSwapButton
      icon={false}
      text={st('assets_more', { count: count ?? data.length })}
      onPress={() => navigate('BalanceGroupPage', { type: key })}
      style={style}
    />
  );
};

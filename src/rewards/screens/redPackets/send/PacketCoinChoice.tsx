/*
 * Shows the chosen coin as a button that opens a sheet with the coins to choose from. The choice
 * isn't stored here: `onChoose` reports it, and the button changes once the parent passes the new
 * `coin`.
 */
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import { Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { showChoice } from '@/component/sheet/CheckItemSheet';
import type { SendableCoin } from '@/rewards/redPackets/sendable';
import { useAmountFormatters } from '@/wallet/worth/accountCurrency';

/** Button that opens the choice of the coin for a red packet, with the balance of each coin. */
export const PacketCoinChoice = ({
  rows,
  coin,
  onChoose,
}: {
  rows: readonly SendableCoin[];
  coin: string;
  onChoose: (coin: string) => void;
}) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  const { balanceText } = useAmountFormatters();
  const title = st('deposit_select_coin');
  // The coin itself is the `id`, in the same form as `coin`, which marks the current choice. The
  // balance is only part of the title, so it can change without affecting the selection.
  const items = rows.map(({ base, available }) => ({
    id: base,
    title: `${base}  ·  ${balanceText(available, base)}`,
  }));
  // The label names the purpose as well, because the visible text is just the coin, such as
  // "USDT".
  return (
    <TouchableOpacity
      aria-label={`${title}: ${coin}`}
      onPress={() => showChoice({ title, items, chosen: coin, onChoose })}
      style={style.coin}
    >
      <Text style={style.coinName}>{coin}</Text>
      <ChevronDown size={16} color={accent} />
    </TouchableOpacity>
  );
};

const styles = createStyles((t) => ({
  coin: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 4, paddingHorizontal: 8 },
  coinName: { ...font.body, fontWeight: '600', color: t.accent },
}));

/*
 * Renders one row for a trader: a pressable area with avatar, name, tags and figures, and a follow
 * button beside it. The same `wallet` record feeds the name, the avatar, the tags and the button,
 * so the row keeps no state of its own. The button is a sibling of the pressable area, not a
 * child, so the two have separate press targets.
 */
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { useWalletFormatters } from '@/onchain/amounts';
import type { Trader } from '@/onchain/records/traders';
import { openTrader, useTraderName } from '@/onchain/trader/traderName';
import { ColoredProfit } from '@/onchain/views/ColoredProfit';
import { FollowButton } from './FollowButton';
import { TraderAvatar } from './TraderAvatar';
import { WalletTagsGroupView } from './WalletTagsGroupView';

interface Props {
  wallet: Trader;
  /** Called when the trader's page is opened. */
  onOpen?: () => void;
}

/** A trader with profit and win rate, and a button to follow them. */
export const WalletFollowCard = ({ wallet, onOpen }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { dollars, percent } = useWalletFormatters();
  const { wallet_address, pnl_usd, win_rate_percent } = wallet;
  // `useTraderName` is a hook that returns a function. The hook has to run on every render, while
  // the returned function takes the trader.
  const name = useTraderName()(wallet_address, wallet);
  // `onOpen` runs first, so the caller can react before the trader's page opens. If it throws, the
  // page isn't opened.
  const open = () => {
    onOpen?.();
    openTrader(wallet_address, wallet);
  };
  return (
    <View style={style.row}>
      <TouchableOpacity onPress={open} style={style.trader}>
        <TraderAvatar trader={wallet} size={40} />
        <View style={style.words}>
          <Text numberOfLines={1} style={style.name}>
            {name}
          </Text>
          <WalletTagsGroupView trader={wallet} />
          {/* Wraps if there isn't enough space, as numbers must not be truncated. */}
          <View style={style.figures}>
            <ColoredProfit value={pnl_usd} style={[style.figure, style.gain]}>
              {dollars(pnl_usd, { sign: 'always', short: true })}
            </ColoredProfit>
            <Text style={[style.figure, style.plain]}>
              {`${st('onchain_trader_win_rate')} ${percent(win_rate_percent, { precision: 0, pad: false })}`}
            </Text>
          </View>
        </View>
      </TouchableOpacity>
      <FollowButton wallet={wallet} />
    </View>
  );
};

/**
 * `flex: 1` on `trader` and `words` gives the texts the width left by the avatar and the button,
 * so a long name is cut to one line instead of pushing the button out.
 */
const styles = createStyles((t) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16, paddingVertical: 12 },
  trader: { flex: 1, minHeight: 44, flexDirection: 'row', gap: 12 },
  words: { flex: 1, gap: 4 },
  name: { ...font.body, fontWeight: '600', color: t.accent },
  figures: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 8 },
  figure: { ...font.label, fontVariant: ['tabular-nums'] },
  plain: { color: t.secondary },
  gain: { fontWeight: '600' },
}));

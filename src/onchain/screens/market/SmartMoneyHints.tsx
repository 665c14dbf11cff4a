/*
 * Shows how often successful wallets bought and sold a token within a day, with the trades of the
 * last hour added in green. `SmartMoneyHints` splits the token's counts over two `Hint` views, and
 * `SmartMoneySigns` is the caption for such rows. Unknown counts are NaN and appear as dashes,
 * which keeps them apart from a real zero.
 */
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { toast } from '@/component/toast/toast';
import type { RankedToken } from '@/onchain/records/rankedTokens';

interface HintProps {
  sign: string;
  words: 'onchain_smart_bought' | 'onchain_smart_sold';
  /** Number of trades within the last day. `latest`: within the last hour. */
  count: number;
  /**
   * Shown only above zero, which also hides NaN. A count of 12 with 3 in the last hour shows the
   * text for 12, then "+3".
   */
  latest: number;
  /** Explains the number. */
  hint: string;
}

/**
 * The explanation serves twice: as the label for screen readers and as a toast on press, since the
 * sign and number alone say little.
 */
const Hint = ({ sign, words, count, latest, hint }: HintProps) => {
  const style = useStyle(styles);
  const st = useStr();
  const num = useNum();
  // NaN is not equal to itself, so it has to be tested with `Number.isNaN`. Without a count there
  // is nothing to explain, so this text can't be pressed.
  if (Number.isNaN(count)) return <Text style={style.unknown}>{`${sign}--`}</Text>;
  return (
    <TouchableOpacity aria-label={hint} hitSlop={6} onPress={() => toast(hint)} style={style.hint}>
      <Text numberOfLines={1} style={style.count}>
        {`${sign} ${st(words, { count })}`}
      </Text>
      {latest > 0 && <Text style={style.latest}>+{num(latest)}</Text>}
    </TouchableOpacity>
  );
};

type Props = Pick<RankedToken, 'smart_buy_1h' | 'smart_sell_1h' | 'smart_buy_24h' | 'smart_sell_24h'>;

/** Number of purchases and sales of a token by successful wallets. */
export const SmartMoneyHints = ({ token }: { token: Props }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { smart_buy_1h, smart_sell_1h, smart_buy_24h: buy, smart_sell_24h: sell } = token;
  // One pair of dashes replaces both hints only if both counts are unknown. If just the sales are,
  // the purchases appear as usual and the other hint shows its sign with dashes.
  if (Number.isNaN(buy) && Number.isNaN(sell)) return <Text style={style.unknown}>--</Text>;
  return (
    <View style={style.row}>
      <Hint
        sign="🔥"
        words="onchain_smart_bought"
        count={buy}
        latest={smart_buy_1h}
        hint={st('trade_wallet_smart_money_buy_hint', { buy })}
      />
      <Hint
        sign="❄️"
        words="onchain_smart_sold"
        count={sell}
        latest={smart_sell_1h}
        hint={st('trade_wallet_smart_money_sell_hint', { sell })}
      />
    </View>
  );
};

/** Names the figures in the rows below, and their period. */
export const SmartMoneySigns = () => {
  const st = useStr();
  return <Text style={useStyle(styles).signs}>{st('onchain_smart_money_day')}</Text>;
};

/**
 * `hint` and `unknown` are both 32 high, so rows keep their height when counts are unknown. The
 * `hitSlop` of 6 on each side extends the touch height to 44.
 */
const styles = createStyles((t) => ({
  signs: { paddingHorizontal: 16, paddingTop: 4, paddingBottom: 8, ...font.label, color: t.secondary },
  row: { flexDirection: 'row', gap: 6 },
  hint: { minHeight: 32, flexDirection: 'row', alignItems: 'center', gap: 2 },
  count: { ...font.label, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  latest: { ...font.tag, fontWeight: '600', color: t.green, fontVariant: ['tabular-nums'] },
  unknown: { fontSize: 12, lineHeight: 32, color: t.secondary },
}));

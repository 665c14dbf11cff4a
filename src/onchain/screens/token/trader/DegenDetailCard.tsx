/*
 * Renders the card with a trader's result for one token: who the trader is, the profits, and four
 * rows with the balance, its worth, the average cost and the number of trades. The trader and the
 * holding come in as props. `DegenDetailCard` turns the holding's numbers into text and hands them
 * to `ProfitCard`, with `TraderProfile` as its header.
 */
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useAgeText } from '@/community/views/useAgeText';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { useWalletFormatters } from '@/onchain/amounts';
import { type Holding, hasTrades, type Trader } from '@/onchain/records/traders';
import { ProfitCard } from '@/onchain/screens/token/ProfitCard';
import { useTokenProfits } from '@/onchain/token/useTokenProfits';
import { traderPageParams, useTraderName } from '@/onchain/trader/traderName';
import { TraderAvatar } from '@/onchain/views/trader/TraderAvatar';
import { WalletTagsGroupView } from '@/onchain/views/trader/WalletTagsGroupView';

/** `holding`: the trader's trades and balance of one token. */
interface Props {
  trader: Trader;
  holding: Holding;
  /**
   * Passed on to the card only if the holding has trades, so a trader who merely received the
   * token gets no share button.
   */
  onShare: () => void;
}

/**
 * The whole profile is one button that opens the trader's main page. The trader's record goes
 * along with the address in the page's parameters.
 */
const TraderProfile = ({ trader, holding }: Omit<Props, 'onShare'>) => {
  const st = useStr();
  const style = useStyle(styles);
  const agoText = useAgeText();
  const { wallet_address } = trader;
  // In seconds, while `agoText` takes milliseconds, hence the factor of 1000 below. The comparison
  // with 0 hides the text for a wallet without activity. It also yields `false` rather than the
  // number 0, which React Native can't render outside of a `Text`.
  const { last_active_timestamp } = holding;
  return (
    <TouchableOpacity
      onPress={() => navigate('WalletUserMainPage', traderPageParams(wallet_address, trader))}
      style={style.person}
    >
      <TraderAvatar trader={trader} size={40} />
      <View style={style.words}>
        <View style={style.line}>
          <Text numberOfLines={1} style={style.name}>
            {useTraderName()(wallet_address, trader)}
          </Text>
          {last_active_timestamp > 0 && (
            <Text style={style.active}>
              {st('onchain_trader_active', { ago: agoText(last_active_timestamp * 1000) })}
            </Text>
          )}
        </View>
        <WalletTagsGroupView trader={trader} />
      </View>
    </TouchableOpacity>
  );
};

/** A trader's profit with a token, and their remaining balance. */
export const DegenDetailCard = ({ trader, holding, onShare }: Props) => {
  const st = useStr();
  const num = useNum();
  const format = useWalletFormatters();
  // Purchases and sales are added up for the last row: 3 buys and 2 sells show as 5 trades.
  const { balance, usd_value, avg_cost, buys, sells } = holding;
  // The callback gives each dollar amount its sign, so that a gain is marked as clearly as a loss.
  const results = useTokenProfits(holding, (usd) => format.dollars(usd, { sign: 'always' }));
  return (
    <ProfitCard
      title={st('onchain_trader_result')}
      header={<TraderProfile {...{ trader, holding }} />}
      results={results}
      rows={[
        { title: st('onchain_token_held'), value: format.amount(balance) },
        { title: st('onchain_token_worth'), value: format.dollars(usd_value, { short: true }) },
        { title: st('onchain_token_avg_cost'), value: format.price(avg_cost) },
        { title: st('onchain_token_trades'), value: num(buys + sells) },
      ]}
      onShare={hasTrades(holding) ? onShare : undefined}
    />
  );
};

const styles = createStyles((t) => ({
  person: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 12 },
  words: { flex: 1, gap: 4 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { flex: 1, ...font.body, fontWeight: '600', color: t.accent },
  active: { ...font.label, color: t.secondary },
}));

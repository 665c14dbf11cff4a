import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import type { BotFormProps } from '@/bot/create/BotKind';
import { createOrderPreCheck } from '@/bot/create/preset/hedgePreCheck';
import type { PresetGrid } from '@/bot/create/preset/riskLessActivity';
import { type HedgeSide, hedgeSideNames } from '@/bot/futuresGrid/hedge/sides';
import { useFeeRate } from '@/bot/grid/feeRate';
import { investmentDecimals } from '@/bot/orderSize/moneyDecimals';
import { Notes } from '@/bot/screens/components/Notes';
import { FormFrame } from '@/bot/screens/create/components/FormFrame';
import { liquidationRow } from '@/bot/screens/create/components/liquidationRow';
import { hedgeBot } from '@/bot/screens/create/hedgeGrid/hedgeBot';
import { HedgeRange } from '@/bot/screens/create/hedgeGrid/HedgeRange';
import {
  type Hedge,
  type HedgeLeg,
  hedgeRequest,
  legsOf,
  totalInvestmentOf,
} from '@/bot/screens/create/hedgeGrid/hedgeRequest';
import { useHedgeInfo } from '@/bot/screens/create/hedgeGrid/useHedgeInfo';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { LinkRow } from '@/component/row/LinkRow';
import { ParamsList } from '@/component/row/ParamsList';
import { priceFormat } from '@/market/pair/priceFormat';
import { useHasPrice } from '@/market/ticker/latestPrice';
import { CampaignCountdown } from './CampaignCountdown';
import { showCampaignRules } from './showCampaignRules';

const legOf = (tab: HedgeSide, leg?: PresetGrid): HedgeLeg | undefined => {
  if (!leg) return undefined;
  const { quote_investment: invest, ...shape } = leg;
  // `isCustom` keeps this range instead of a suggested one.
  return { ...shape, tab, invest, isCustom: true };
};

/**
 * Form for the ready-made hedge of a campaign: a long and a short grid, whose settings the user can't change. "Risk-less activity"
 * is the name of the campaign's page.
 */
export default function RiskLessHedgeForm({ kind, symbol, funds, params, start }: BotFormProps) {
  const st = useStr();
  const num = useNum();
  const { hedgeActivity } = params.botParams ?? {};
  const hasPrice = useHasPrice(symbol);
  const fee = useFeeRate(symbol);
  const hedge: Hedge = {
    long: legOf('long', hedgeActivity?.long),
    short: legOf('short', hedgeActivity?.short),
    extraMargin: '',
  };
  const legs = legsOf(hedge);
  const { isLoading, ...estimates } = useHedgeInfo(
    legs.length ? hedgeRequest(kind.type, hedge, symbol) : undefined,
    symbol,
  );
  if (!hedgeActivity)
    return <EmptyComponent text={st('risk_less_order_not_start')} style={{ paddingTop: 96 }} />;
  const { copy_type: copyType, copy_from: copyFrom, end_time } = hedgeActivity;
  const total = totalInvestmentOf(hedge);
  const [coin, precision] = [symbol.quoteDisplay, investmentDecimals(symbol)];
  const price = (value: string) => num(value, priceFormat(symbol));
  const exceedsBalance = funds !== undefined && total.greaterThan(funds.quote);
  const create = () => {
    const bot = hedgeBot(hedge, {
      kind,
      symbol,
      available: funds?.quote,
      estimates: { ...estimates, fee },
      // The campaign is the source of the settings. It gets no share of the profit.
      copied: { copyType, copyFrom },
    });
    return start({
      ...bot,
      isPreset: true,
      // Identifies a retry after a lost response, so that it doesn't create a second bot. Contains only the campaign, as that can
      // change the price ranges before the retry.
      dedupeKey: { copyFrom },
      checks: [(request, { price: currentPrice = '' }) => createOrderPreCheck(request, currentPrice)],
    });
  };
  return (
    <FormFrame
      button={st('ready_start', { amount: num(total, { precision, coin }) })}
      onPress={create}
      // The server's check needs the current price, and the confirmation shows the liquidation price.
      isWaiting={!hasPrice || isLoading}
    >
      <HedgeRange {...{ symbol, hedge }} />
      <ParamsList
        data={[
          ...legs.flatMap(({ side, leg }) => [
            {
              title: st(hedgeSideNames[side]),
              value: `${num(leg.invest, { precision, coin })} · ${leg.leverage}x`,
            },
            {
              title: st('hedge_grid_range_of', { name: st(hedgeSideNames[side]) }),
              value: `${price(leg.range.bottom)} – ${price(leg.range.top)}`,
            },
          ]),
          {
            title: st('word_available'),
            value: funds && num(funds.quote, { precision, coin, rounding: 'floor' }),
          },
          liquidationRow(estimates.liquidation, isLoading),
        ]}
      />
      <Notes
        notes={[
          exceedsBalance && { text: st('trade_error_balance_not_enough'), isWarning: true },
          estimates.warning !== '' && { text: estimates.warning, isWarning: true },
        ]}
      />
      <LinkRow text={st('risk_less_order_desc_title')} onPress={() => showCampaignRules(hedgeActivity)} />
      {end_time > 0 && <CampaignCountdown until={end_time} />}
    </FormFrame>
  );
}

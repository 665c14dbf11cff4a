import { type ReactNode, useState } from 'react';
import { map, type Observable } from 'rxjs';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import type { BotFormProps } from '@/bot/create/BotKind';
import type { OrderRequest } from '@/bot/create/createOrder';
import { isPositive } from '@/bot/isPositive';
import { investmentDecimals } from '@/bot/orderSize/moneyDecimals';
import { Notes } from '@/bot/screens/components/Notes';
import { FormFrame } from '@/bot/screens/create/components/FormFrame';
import { InvestField } from '@/bot/screens/create/components/InvestField';
import { liquidationRow } from '@/bot/screens/create/components/liquidationRow';
import { futuresGridBot } from '@/bot/screens/create/futuresGrid/futuresGridBot';
import { moneyProblem } from '@/bot/screens/create/futuresGrid/futuresGridProblem';
import {
  type FuturesGridSettings,
  type GridShape,
  modeOf,
} from '@/bot/screens/create/futuresGrid/futuresGridRequest';
import { ShapeRange } from '@/bot/screens/create/futuresGrid/ShapeRange';
import { useGridEstimates } from '@/bot/screens/create/futuresGrid/useGridEstimates';
import { ParamsList } from '@/component/row/ParamsList';
import { useSymbolForFuturesMode } from '@/market/coinMargined/useSymbolForFuturesMode';
import { queries } from '@/network/query/queries';
import { bonusKey } from '@/rewards/bonuses/bonuses';

/** Who pays for the grid, and how much. */
type Payment =
  /** Without an `amount`, the user enters it. */
  | { by: 'user'; amount?: string }
  /** A bonus that the user has already collected. */
  | { by: 'bonus'; amount: string; bonusId: string }
  /** The bonus of a campaign. `collect` is called when the user creates the grid, and emits its id, or false to cancel. */
  | { by: 'campaign'; amount: string; collect: () => Observable<string | false> };

interface Props extends Pick<BotFormProps, 'kind' | 'symbol' | 'funds' | 'start'> {
  shape: GridShape;
  /** Other preset settings. */
  settings?: Pick<FuturesGridSettings, 'takeProfit' | 'stopLoss' | 'slippage' | 'moving' | 'cateType'>;
  payment: Payment;
  /** Origin of the settings: a suggestion of the server ("ai"), a published bot or a campaign, with its id. */
  copied: Pick<OrderRequest, 'copyType' | 'copyFrom'>;
  /** Result of `dedupeKeyOfSuggestion`, if the server has suggested the grid. */
  suggestionDedupeKey?: string;
  /** Disables the button while required data is loading. */
  isWaiting?: boolean;
  /** Options and explanations. */
  children: ReactNode;
  /** Returns a function that opens the field for a stop-loss. The form itself has none. */
  stopLossOpener?: (invest: string) => (() => void) | undefined;
  /** Returns the content below the form for the amount that the user has entered. It is empty if the amount is preset. */
  footer?: (invest: string) => ReactNode;
}

/** Identifies a retry after a lost response, so that the user doesn't start the same grid twice. */
const dedupeKeyOf = (
  { shape, settings, copied, suggestionDedupeKey }: Props,
  invest: string,
  bonusId?: string,
) => ({
  tab: shape.tab,
  invest,
  bonusId,
  slippage: settings?.slippage,
  // The settings of a suggestion change with the market, so they are not compared.
  ...(suggestionDedupeKey === undefined
    ? { leverage: shape.leverage, copyFrom: copied.copyFrom }
    : { risk: suggestionDedupeKey }),
});

/**
 * Form for a futures grid with preset settings: suggested by the server, copied from a published bot, or fixed by a bonus that
 * pays for the grid. The user only enters the investment, unless it is preset, too.
 */
export const PresetGridForm = (props: Props) => {
  const { kind, symbol, funds, start, shape, settings, payment, copied, isWaiting } = props;
  const st = useStr();
  const num = useNum();
  const [enteredAmount, setEnteredAmount] = useState('');
  const [isSubmitted, setSubmitted] = useState(false);
  const isAmountEditable = payment.amount === undefined;
  const invest = payment.amount ?? enteredAmount;
  const coin = symbol.quoteDisplay;
  const displayedPair = useSymbolForFuturesMode(symbol, modeOf(symbol));
  const bonusId = payment.by === 'bonus' ? payment.bonusId : undefined;
  const grid = { ...shape, ...settings, invest, extraMargin: '', trigger: '', bonusId };
  const { isLoading, profit, ...estimates } = useGridEstimates(grid, symbol, displayedPair);
  const isPaidByBonus = payment.by !== 'user';
  // A bonus covers exactly the preset investment.
  const available = isPaidByBonus ? invest : funds?.quote;
  const problem = moneyProblem(grid, { ...estimates, symbol, available, isSubmitted });
  // The fixed amount of a bonus can be too low for this grid. A note then suggests another grid or pair. Campaigns offer no other.
  const isBonusTooLow =
    payment.by === 'bonus' &&
    isPositive(estimates.minInvestment) &&
    Number(invest) < Number(estimates.minInvestment);
  const create = async () => {
    setSubmitted(true);
    const bot = futuresGridBot(grid, {
      kind,
      symbol,
      displayedPair,
      available,
      estimates,
      copied,
      // Preset prices cause no warning if they are far from the market. Those from a ranking do, as the ranked grid can have
      // started at a very different price.
      arePricesPreset: copied.copyType !== 'ratio_rank',
      dedupeKey: dedupeKeyOf(props, invest, bonusId),
    });
    // Before the confirmation, collects the bonus of a campaign and adds its id to the form. Emits false if the user cancels. For
    // other payments, the form is already complete.
    const completeForm: typeof bot.completeForm =
      payment.by === 'campaign'
        ? (selection) => payment.collect().pipe(map((id) => id !== false && { ...selection, bonusId: id }))
        : undefined;
    await start({ ...bot, completeForm, setStopLoss: props.stopLossOpener?.(enteredAmount) });
    // A bonus can only be used once.
    if (isPaidByBonus) void queries.refresh(bonusKey);
  };
  return (
    <FormFrame
      button={
        isAmountEditable && isPositive(invest)
          ? st('ready_start', { amount: num(invest, { precision: investmentDecimals(symbol), coin }) })
          : undefined
      }
      onPress={create}
      // The confirmation includes the liquidation price.
      isWaiting={isWaiting || isLoading}
    >
      <ShapeRange {...{ symbol, displayedPair, shape }} />
      {props.children}
      {isAmountEditable && (
        <InvestField
          value={invest}
          onChange={setEnteredAmount}
          coin={coin}
          precision={investmentDecimals(symbol)}
          available={available}
          min={estimates.minInvestment}
          problem={problem}
        />
      )}
      <ParamsList
        data={[
          ...(isAmountEditable
            ? []
            : [
                {
                  title: st(isPaidByBonus ? 'bonus_grid_amount' : 'bot_grid_confirm_invest'),
                  value: num(invest, { precision: 2, coin }),
                },
              ]),
          { title: st('grid_create_profit'), value: profit, explanation: st('grid_create_profit_text') },
          liquidationRow(estimates.liquidation, isLoading),
        ]}
      />
      <Notes
        notes={[
          !isAmountEditable && problem !== undefined && { text: problem, isWarning: true },
          isBonusTooLow && { text: st('bonus_grid_smaller') },
          isPaidByBonus && { text: st('bonus_grid_risk') },
        ]}
      />
      {props.footer?.(enteredAmount)}
    </FormFrame>
  );
};

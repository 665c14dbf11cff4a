import { type ReactNode, useState } from 'react';
import { useAccountInfo } from '@/account/state/accountHooks';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { GridFuturesTrend } from '@/base/trade/orderTypes';
import { useTradeConfig } from '@/base/trade/tradeConfig';
import type { BotFormProps } from '@/bot/create/BotKind';
import { checkGFCreateOrderLimit } from '@/bot/create/checks/checkPrices';
import { checkChangeSlippageControl } from '@/bot/create/checks/offerLimit';
import { formTermsOf } from '@/bot/create/formTerms';
import { liquidationPriceText } from '@/bot/futuresGrid/liquidationPrice';
import { queryGridV3MaxCount } from '@/bot/grid/allowedCount';
import { useRequiredBalance } from '@/bot/grid/balance';
import { countProblem, realMaxGridCount } from '@/bot/grid/count';
import { openingPrice } from '@/bot/grid/gridForm';
import { isOnChain } from '@/bot/grid/isOnChain';
import { checkPriceErrorV2 } from '@/bot/grid/priceChecks';
import { GridTradingCalcProfitPerGrid as profitsPerGrid, profitPerGridText } from '@/bot/grid/profitPerGrid';
import type { GridProposal } from '@/bot/grid/proposals';
import { useFeeRate } from '@/bot/grid/questions';
import { getCreateOrderRequest, mostOfEachOrder } from '@/bot/grid/spotGrid';
import { useMinInvest } from '@/bot/grid/useMinInvest';
import { invalidForm } from '@/bot/invalidForm';
import { isPositive } from '@/bot/isPositive';
import { latestPrice } from '@/bot/latestPrice';
import {
  getCreateOrderRequest as getLoanGridRequest,
  loanGridLiquidationPrice,
} from '@/bot/loanGrid/request';
import { FieldProblem } from '@/bot/screens/create/pieces/FieldProblem';
import { FormFrame } from '@/bot/screens/create/pieces/FormFrame';
import { FormRange } from '@/bot/screens/create/pieces/FormRange';
import { GridSlippageRow } from '@/bot/screens/create/pieces/GridSlippageRow';
import { investProblem } from '@/bot/screens/create/pieces/investProblem';
import { useAskAnew } from '@/bot/screens/create/pieces/useAskAnew';
import { useFirstPrice } from '@/bot/screens/create/pieces/useFirstPrice';
import { VButton } from '@/component/button/VButton';
import { ParamsList } from '@/component/row/ParamsList';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { priceFormat } from '@/market/pair/priceFormat';
import { numberOf } from '@/network/answer/fields';
import type { Numeric } from '@/network/number/SafeDecimal';
import { GridAdvanced } from './GridAdvanced';
import { draftOf, type GridDraft, gridOf, moneyOf, noStop, variantOf } from './gridDraft';
import { GridInvest } from './GridInvest';
import { GridProposals } from './GridProposals';
import { gridSummary, loanGridSummary } from './gridSummary';
import { LoanFields } from './LoanFields';
import { OwnRange } from './OwnRange';

interface Offer {
  proposals: readonly GridProposal[];
  isLoading: boolean;
  /** They are the server's present answer, not remembered ones. */
  isCurrent: boolean;
  /** The present answer could not be had. */
  hasFailed?: boolean;
  refetch: () => unknown;
}

interface Props extends BotFormProps {
  /** Ranges that the exchange proposes. */
  offer?: Offer;
  /** By which a bot is known that takes a proposal as it is. */
  copyOf?: (proposal: GridProposal) => { copyType: string; copyFrom?: string };
  /** Of grids that trade with borrowed money. */
  lending?: { leverages: readonly number[]; liquidationBar?: Numeric };
  /** Told in place of the settings, where these are given and only the money is the user's own. */
  given?: { head: ReactNode; foot: (invest: string) => ReactNode };
}

const trends = [GridFuturesTrend.long, GridFuturesTrend.short] as const;

/** The fields of every grid between two prices: a proposed range or the user's own, and what goes into it. */
export const GridFields = ({ offer, copyOf, lending, given, ...props }: Props) => {
  const { kind, symbol, funds, start } = props;
  const st = useStr();
  const num = useNum();
  const { membership } = useAccountInfo();
  const config = useTradeConfig();
  const [draft, setDraft] = useState<GridDraft>(() => {
    const first = draftOf(props);
    // What another bot has borrowed may no longer be on offer.
    return {
      ...first,
      leverage: lending?.leverages.find((one) => one === first.leverage) ?? lending?.leverages[0],
    };
  });
  const change = (part: Partial<GridDraft>) => setDraft((last) => ({ ...last, ...part }));

  const { proposals = [], isLoading = false, isCurrent = true } = offer ?? {};
  // They go from the boldest to the calmest: the middle one suits most people.
  const proposal =
    proposals.find(({ period }) => period === draft.period) ?? proposals[Math.floor(proposals.length / 2)];
  const proposed = proposal
    ? { bottom: proposal.bottom, top: proposal.top, row: proposal.count }
    : { bottom: '', top: '', row: '' };
  const typed = draft.isOwn ? draft.range : undefined;
  const range = typed ?? proposed;
  useAskAnew(symbol, typed ? undefined : proposal, offer?.refetch);
  const chosen = { ...gridOf(draft, range, props), liquidationBar: lending?.liquidationBar };

  const owned = { baseAvailable: funds?.base, quoteAvailable: funds?.quote };
  const feeRate = useFeeRate(symbol);
  // The first known price is enough for what is shown; the bot starts with that of the press.
  const currentPrice = useFirstPrice(symbol);
  const form = { ...chosen, ...owned, currentPrice, fee: feeRate };
  const least = useMinInvest(form, feeRate, { enabled: !draft.useAllCoins });
  const need = useRequiredBalance(form);
  // Without the fee, nobody knows what is left of a profit.
  const profit = feeRate && profitPerGridText(profitsPerGrid(chosen, feeRate));
  // Whoever borrows can bet on both directions.
  const { borrows } = formTermsOf(kind.type);
  const liquidation = borrows ? loanGridLiquidationPrice(form) : undefined;

  const maxLines = queryGridV3MaxCount(membership?.vipLevel ?? 'none', 'grid', config, kind.type);
  const spacing = { ...chosen, fee: numberOf(feeRate), precision: symbol.precision };
  const most = realMaxGridCount(spacing, maxLines) ?? maxLines;
  const [isPressed, setPressed] = useState(false);
  const money = {
    ...moneyOf(draft, symbol, funds),
    ...(draft.useAllCoins ? { available: mostOfEachOrder(form) } : { least }),
  };
  const investmentProblem = (isAsked: boolean) =>
    (draft.useAllCoins ? need.error : undefined) ??
    investProblem(draft.invest, { ...money, isPressed: isAsked });
  const rangeProblem = () => {
    const { top, bottom, count, trend } = chosen;
    if (isPressed && !(isPositive(top) && isPositive(bottom))) return st('grid_error_range');
    return (
      checkPriceErrorV2({ top, bottom, curPrice: '', trend }) ??
      (isPressed || count !== '' ? countProblem(count, spacing, maxLines) : undefined)
    );
  };

  const create = () => {
    setPressed(true);
    return start({
      type: chosen.botType,
      typed: chosen,
      // Proposals are made anew now and then, and copied grids go along with the price: the same tap must not become another
      // grid.
      wish: {
        ...chosen,
        symbol: undefined,
        liquidationBar: undefined,
        ...((!typed || given) && { top: '', bottom: '', count: '', period: proposal?.period }),
      },
      now: () => ({
        ...owned,
        maxLines,
        fee: feeRate,
        currentPrice: latestPrice(symbol) ?? '',
      }),
      offer: checkChangeSlippageControl,
      build: (grid) => {
        const problem = investmentProblem(true);
        if (problem !== undefined) throw invalidForm(problem);
        return {
          gridProParam: borrows ? getLoanGridRequest(grid) : getCreateOrderRequest(grid),
          ...(!draft.isOwn && proposal && copyOf?.(proposal)),
        };
      },
      checks: [
        (grid) =>
          checkGFCreateOrderLimit(
            {
              botType: grid.botType,
              trend: grid.trend,
              current: grid.currentPrice,
              top: grid.top,
              bottom: grid.bottom,
              trigger: grid.triggerPrice,
            },
            num(grid.currentPrice, { ...priceFormat(symbol), coin: symbol.quoteDisplay }),
          ),
      ],
      summary: borrows ? loanGridSummary : gridSummary,
    });
  };

  const startWith =
    given && isPositive(draft.invest)
      ? st('ready_start', { amount: num(draft.invest, { precision: money.precision, coin: money.coin }) })
      : undefined;
  return (
    <FormFrame
      button={startWith}
      onPress={create}
      isWaiting={(!draft.isOwn && !(proposal && isCurrent)) || (draft.useAllCoins && !funds)}
    >
      <FormRange
        symbol={symbol}
        grids={[{ ...range, count: range.row, gridType: chosen.gridType }]}
        days={Number(proposal?.period) || undefined}
        isTyped={draft.isOwn}
      />
      {given?.head}
      {borrows && (
        <SliderTopBar
          items={[{ title: st('grid_create_long') }, { title: st('grid_create_short') }]}
          index={trends.findIndex((trend) => trend === draft.trend)}
          // Stops would lie on the wrong side of the price.
          onSelected={(index) =>
            change({ trend: trends[index] ?? GridFuturesTrend.long, takeProfit: noStop, stopLoss: noStop })
          }
        />
      )}
      {offer && variantOf(kind).proposals === 'pair' && (
        <SliderTopBar
          items={[{ title: st('word_recommended') }, { title: st('grid_create_own') }]}
          index={draft.isOwn ? 1 : 0}
          onSelected={(index) => change({ isOwn: index === 1 })}
        />
      )}
      {!given && draft.isOwn && (
        <OwnRange
          {...{ symbol, range, proposals, most, profit }}
          price={openingPrice(form)}
          onChange={(next) => change({ range: next })}
          problem={rangeProblem()}
        />
      )}
      {!given && !draft.isOwn && (
        <GridProposals
          {...{ proposals, isLoading, profit }}
          chosen={proposal}
          hasFailed={offer?.hasFailed ?? false}
          onChoose={(period) => change({ period })}
          onRetry={() => void offer?.refetch()}
        />
      )}
      {(given || (!draft.isOwn && proposal)) && <FieldProblem text={rangeProblem()} />}
      {proposal && offer?.hasFailed && (
        <>
          <FieldProblem text={st('grid_create_old_proposal')} />
          <VButton text={st('common_try_again')} onPress={() => void offer.refetch()} />
        </>
      )}
      {lending && (
        <LoanFields
          {...{ draft, change, symbol }}
          leverages={lending.leverages}
          isLoan={borrows === 'loan'}
        />
      )}
      <GridInvest {...{ draft, change, symbol, funds, need, money }} problem={investmentProblem(isPressed)} />
      {borrows && (
        <ParamsList
          data={[
            {
              title: st('martingale_ladder_liquidation'),
              value:
                liquidation &&
                liquidationPriceText(liquidation, (price) =>
                  num(price, { ...priceFormat(symbol), coin: symbol.quoteDisplay }),
                ),
              explanation: st('grid_create_liquidation_text'),
            },
          ]}
        />
      )}
      {given ? (
        <>
          <GridSlippageRow
            {...{ symbol }}
            trend={chosen.trend}
            slippage={draft.slippage}
            onChange={(slippage) => change({ slippage })}
          />
          {given.foot(draft.invest)}
        </>
      ) : (
        <GridAdvanced
          {...{ draft, change, symbol, chosen, liquidation }}
          bothText={
            borrows
              ? undefined
              : st('grid_create_both_text', { base: symbol.baseDisplay, quote: symbol.quoteDisplay })
          }
          hasSlippage={!borrows}
          hasDelay={!borrows && !isOnChain(symbol)}
        />
      )}
    </FormFrame>
  );
};

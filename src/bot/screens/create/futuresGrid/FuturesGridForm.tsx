import { useState } from 'react';
import { Text } from 'react-native';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { BotFormProps } from '@/bot/create/BotKind';
import { checkGFCreateOrderLimit } from '@/bot/create/checkPrices';
import { latestPrice } from '@/bot/futuresGrid/latestPrice';
import { useFutureGridMoveIndicatorInfo } from '@/bot/futuresGrid/requests/suggestions';
import { GridV4FuturesCreatedOrderTrendTab } from '@/bot/futuresGrid/terms';
import { invalidForm } from '@/bot/invalidForm';
import { isPositive } from '@/bot/isPositive';
import { moneyDecimals } from '@/bot/orderSize/limits';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { GridFuturesMode } from '@/market/catalogue/GridFuturesMode';
import { parseRealPriceToDisplay } from '@/market/coinMargined/inputPrice';
import { useSymbolForFuturesMode } from '@/market/coinMargined/useSymbolForFuturesMode';
import { CateType } from '@/trade_api/botTerms';
import { Figures } from '../../running/pieces/Figures';
import { FormFrame } from '../pieces/FormFrame';
import { InvestField } from '../pieces/InvestField';
import { draftOf, type FuturesGridDraft, trendOf, variantOf } from './futuresDraft';
import { FuturesGridAdvanced } from './FuturesGridAdvanced';
import { moneyProblem, shapeProblem } from './futuresGridProblem';
import { type ChosenFuturesGrid, futuresGridRequest, modeOf } from './futuresGridRequest';
import { futuresGridSummary } from './futuresGridSummary';
import { stopsProblem } from './FuturesStops';
import { ShapeFields } from './ShapeFields';
import { useGridTerms } from './useGridTerms';
import { useShape } from './useShape';

const { long, no_trend } = GridV4FuturesCreatedOrderTrendTab;

/** A grid with leverage: as the exchange suggests it, or with a range of the user's own. */
export default function FuturesGridForm(props: BotFormProps) {
  const { kind, symbol, funds, start } = props;
  const style = useStyle(styles);
  const { $st, $num } = useTranslators();
  const mode = modeOf(symbol);
  const shown = useSymbolForFuturesMode(symbol, mode);
  const { tabs, cateType } = variantOf(props);
  const isMoonKind = cateType === CateType.FUTURES_MOON;
  const [draft, setDraft] = useState<FuturesGridDraft>(() => draftOf(props));
  const change = (part: Partial<FuturesGridDraft>) => setDraft((last) => ({ ...last, ...part }));
  const [isPressed, setPressed] = useState(false);
  const { tab, isOwn } = draft;
  const trend = trendOf(tab);
  const [, explanation] = tabs.find(([name]) => name === tab) ?? [];

  const isDollar = mode === GridFuturesMode.normal;
  const { isWaiting, ...offer } = useShape(draft, {
    type: kind.type,
    symbol,
    cateType,
    hasMoon: isDollar && tab === long,
  });
  const { shape } = offer;
  const isMoon = offer.option?.risk_type === 'moon';
  const canMove = isOwn && isDollar && tab !== no_trend;
  const isMoving = isMoon || (canMove && draft.isMoving);
  const { data: moving } = useFutureGridMoveIndicatorInfo({
    base: symbol.base,
    quote: symbol.quote,
    leverage: shape.leverage,
    trend,
  });
  const { invest, extraMargin, trigger, takeProfit, stopLoss } = draft;
  const grid: ChosenFuturesGrid = {
    ...shape,
    invest,
    extraMargin,
    trigger,
    takeProfit,
    stopLoss,
    moving: isMoving ? moving : undefined,
    cateType: isMoon ? CateType.FUTURES_MOON : cateType,
  };
  const {
    fee,
    profit,
    least,
    most,
    liquidation,
    isLoading: isEstimating,
  } = useGridTerms(grid, symbol, shown);

  const toShown = (price?: string) => parseRealPriceToDisplay(price, shown.precision, mode) ?? '0';
  const subjectAt = (chosen: ChosenFuturesGrid, price?: string) => ({
    trend,
    top: chosen.range.top,
    bottom: chosen.range.bottom,
    currentPrice: isPositive(chosen.trigger) ? chosen.trigger : toShown(price),
    trades: 0,
  });

  const create = () => {
    setPressed(true);
    return start({
      typed: grid,
      now: { price: latestPrice(symbol), available: funds?.quote, liquidation },
      build: (chosen) => {
        const { price, available } = chosen;
        if (!isPositive(price)) throw invalidForm($st('grid_error_no_price'));
        const problem =
          shapeProblem(chosen, { symbol, fee, price }) ??
          moneyProblem(chosen, { symbol, available, least, most, isPressed: true }) ??
          stopsProblem(chosen, subjectAt(chosen, price));
        if (problem !== undefined) throw invalidForm(problem);
        return {
          gridProParam: futuresGridRequest(kind.type, chosen, symbol, price),
          ...(!isOwn && { copyType: isMoonKind ? kind.key : 'ai' }),
        };
      },
      checks: [
        (chosen, { copyType }) => {
          const current = toShown(chosen.price);
          return checkGFCreateOrderLimit(
            {
              botType: kind.type,
              trend,
              current,
              top: chosen.range.top,
              bottom: chosen.range.bottom,
              trigger: chosen.trigger,
              takeProfit: chosen.takeProfit?.price,
              takeProfitType: chosen.takeProfit?.stop_type,
              stopLoss: chosen.stopLoss?.price,
              stopLossHigh: chosen.stopLoss?.stopLossHigh,
              stopLossType: chosen.stopLoss?.stop_type,
              copyType,
              isMoving: chosen.moving !== undefined,
              cateType: chosen.cateType,
            },
            $num(current, { precision: shown.precision, coin: shown.quoteDisplay }),
          );
        },
      ],
      summary: (request, chosen) => futuresGridSummary(request, { symbol, shown }, chosen.liquidation),
    });
  };

  const isFilled = Object.values(draft.range).every(isPositive);
  const rangeProblem = isOwn && (isFilled || isPressed) ? shapeProblem(grid, { symbol, fee }) : undefined;
  return (
    <FormFrame onPress={create} isWaiting={isWaiting || (isMoving && !moving)}>
      {tabs.length > 1 && (
        <SliderTopBar
          items={tabs.map(([name]) => ({ title: $st(`futures_grid_${name}`) }))}
          index={tabs.findIndex(([name]) => name === tab)}
          // Stops would lie on the wrong side of the price.
          onSelected={(index) =>
            change({ tab: tabs[index]?.[0] ?? long, takeProfit: undefined, stopLoss: undefined })
          }
        />
      )}
      {explanation && <Text style={style.note}>{$st(explanation)}</Text>}
      <ShapeFields
        {...offer}
        {...{ draft, change, symbol, shown }}
        problem={rangeProblem}
        isPreset={isMoonKind}
      />
      <InvestField
        value={invest}
        onChange={(text) => change({ invest: text })}
        coin={symbol.quoteDisplay}
        precision={moneyDecimals(symbol)}
        available={funds?.quote}
        least={least}
        problem={moneyProblem(grid, { symbol, available: funds?.quote, least, most, isPressed })}
      />
      <Figures
        rows={[
          { title: $st('grid_create_profit'), value: profit, explanation: $st('grid_create_profit_text') },
          {
            title: $st('futures_grid_liquidation'),
            value: liquidation,
            explanation: $st('running_liquidation_text'),
            isLoading: isEstimating,
          },
        ]}
      />
      <FuturesGridAdvanced
        {...{ draft, change, symbol, shown, trend, canMove }}
        subject={() => subjectAt(grid, latestPrice(symbol))}
      />
    </FormFrame>
  );
}

const styles = createStyles((t) => ({
  note: { fontSize: 12, lineHeight: 16, color: t.secondary },
}));

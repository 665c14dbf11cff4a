import { useAppActive } from '@/base/activity/useAppActive';
import { $st, useStr } from '@/base/texts/translate';
import { useBusy } from '@/component/change/busy';
import { tellEnd } from '@/component/change/tellEnd';
import { openSheet } from '@/component/sheet/appSheet';
import { toast } from '@/component/toast/toast';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { GridFuturesMode } from '@/market/catalogue/GridFuturesMode';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { parsePriceForMode } from '@/market/coinMargined/parsePriceForMode';
import { useSymbolForFuturesMode } from '@/market/coinMargined/useSymbolForFuturesMode';
import { useRowTicker } from '@/market/ticker/useShownTicker';
import { useTicker } from '@/market/ticker/useTicker';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { SimpleFuturesOrder } from '../../oneClick/oneClickOrder';
import { oneClickInWork } from '../../oneClick/positionChanges';
import { SimpleFuturesProcessor } from '../../oneClick/SimpleFuturesProcessor';
import { SimpleFuturesTPSLProcessor } from '../../oneClick/SimpleFuturesTPSLProcessor';
import { type InvestInfo, SimpleFuturesTPSLUtils } from '../../oneClick/SimpleFuturesTPSLUtils';
import { SimpleFuturesUtils } from '../../oneClick/SimpleFuturesUtils';
import { priceAtRate } from '../../oneClick/TPSLLimiter';
import type { TPSLParams } from '../../oneClick/TPSLParams';
import { useFeeRate } from '../../pair/feeRates';
import type { OneClickOrderMode } from '../../terms/oneClick';
import type { CustomOrderSide } from '../../terms/orders';
import { useAdvisedSlippage } from '../oneClick/SlippageRow';
import { OneClickExits, useOneClickExits } from './OneClickExits';

/** The form of what closes an open position, or a part of it, and what it depends on. */
export const useExitsOfPosition = (order: SimpleFuturesOrder, exits?: TPSLParams) => {
  const { base, quote, side, symbolMode, symbolForUI } = order;
  const pair = useSymbolWithDefault(`${base}/${quote}`);
  const symbol = useSymbolWithDefault(`${symbolForUI.base}/${symbolForUI.quote}`);
  const curPrice = useTicker({ base, quote })?.latest;
  const takerFee = useFeeRate(`${base}/${quote}`).taker;
  const form = useOneClickExits(exits, useAdvisedSlippage(order, side));
  const { chosen } = form;
  const limits = SimpleFuturesTPSLProcessor.useActiveTPSLLimit({
    order,
    curPrice,
    takerFee,
    tpslParams: chosen,
  });
  const real = (price: Numeric) =>
    symbolMode === GridFuturesMode.coin_m ? new SafeDecimal(1).div(price) : new SafeDecimal(price);
  return {
    pair,
    form,
    limits,
    terms: {
      symbol,
      coin: pair.quoteDisplay,
      invest: order.quote_invest ?? 0,
      entryPrice: order.active_position_avg_price_for_ui,
      latestPrice: parsePriceForMode(curPrice && String(curPrice), symbolForUI, symbolMode),
      rateAt: (price: string) =>
        SimpleFuturesTPSLUtils.tpslPriceToProfitRate(real(price), { order, takerFee }),
      priceAt: (tpslProfitRate: SafeDecimal) =>
        SimpleFuturesTPSLUtils.tpslProfitRateToPrice({ order, tpslProfitRate, feeRate: { taker: takerFee } }),
    },
    /** As the pair is traded. */
    chosenReal: () =>
      SimpleFuturesProcessor.parseInputRealAndDisplayParams({ symbolInfo: pair, symbolMode, tpsl: chosen })
        .tpslReal,
  };
};

const ExitsOfPosition = ({ order, onClose }: { order: SimpleFuturesOrder; onClose: () => void }) => {
  const st = useStr();
  const { form, limits, terms, chosenReal } = useExitsOfPosition(order, order.tp_sl_params_for_ui);
  const save = async () => {
    if (!form.isChanged('tp') && !form.isChanged('sl')) return onClose();
    const { profit, loss } = chosenReal();
    const { end } = await SimpleFuturesTPSLProcessor.editOrderTPSL(
      order,
      // What was not touched stays as the server has it by now.
      {
        ...(form.isChanged('tp') && { profit }),
        ...(form.isChanged('sl') && { loss }),
      },
      tellEnd(st('exits_done')),
    );
    if (end === 'accepted') onClose();
  };
  return (
    <OneClickExits
      terms={terms}
      form={form}
      limits={limits}
      isBusy={useBusy(oneClickInWork(order.hm_order_id))}
      onSave={() => void save()}
      onClose={onClose}
    />
  );
};

/** Changes what closes an open one-click position. One that is still being opened keeps what it was ordered with. */
export const openExitsOfPosition = (order: SimpleFuturesOrder) => {
  if (SimpleFuturesUtils.isNotFullFilledOrder(order))
    return toast($st('sf_order_limit_partial_tpsl_disable_set'));
  const close = openSheet(<ExitsOfPosition order={order} onClose={() => close()} />, ['90%']);
};

interface Opening {
  symbol: ExchangeSymbol;
  side: CustomOrderSide;
  leverage: number;
  investInfo: InvestInfo;
  orderMode: OneClickOrderMode;
  /** At which the position will be opened; the latest one without it. */
  triggerPrice?: string;
  exits?: TPSLParams;
  onEnter: (exits: TPSLParams) => void;
}

const ExitsOfOpening = ({ onClose, ...opening }: Opening & { onClose: () => void }) => {
  const { symbol, side, leverage, investInfo, exits, onEnter } = opening;
  const { base, quote } = symbol;
  // A sheet stands outside of the pages.
  const latestPrice = useRowTicker(symbol, useAppActive())?.latest;
  const triggerPrice = opening.triggerPrice || new SafeDecimal(latestPrice).toFixed();
  const feeRate = useFeeRate(symbol.symbol);
  const symbolMode = symbol.options?.futuresMode;
  const shown = useSymbolForFuturesMode(symbol, symbolMode);
  const form = useOneClickExits(exits, useAdvisedSlippage(symbol, side));
  const limits = SimpleFuturesTPSLProcessor.useOpenTPSLLimit({
    base,
    quote,
    investInfo,
    leverage,
    feeRate,
    triggerPrice,
    priceByRateSide: side,
    tpslParams: form.chosen,
    symbolMode,
  });
  const rated = {
    triggerPrice,
    takerFee: new SafeDecimal(feeRate.taker),
    leverageD: new SafeDecimal(leverage),
    priceByRateSide: side,
    symbolMode,
  };
  return (
    <OneClickExits
      terms={{
        symbol: shown,
        coin: symbol.quoteDisplay,
        invest: investInfo.invest,
        entryPrice: triggerPrice,
        latestPrice,
        rateAt: (price) =>
          SimpleFuturesTPSLUtils.tpslPriceToProfitRate2({
            price,
            side,
            triggerPrice,
            leverage,
            feeRate: feeRate.taker,
            mode: symbolMode,
          }),
        priceAt: (rate) => priceAtRate(rated, rate),
      }}
      form={form}
      limits={limits}
      onSave={() => {
        onEnter(form.chosen);
        onClose();
      }}
      onClose={onClose}
    />
  );
};

/** Sets what will close a one-click position that is about to be opened. One that waits needs its price first. */
export const openExitsOfOpening = (opening: Opening) => {
  const { orderMode, triggerPrice } = opening;
  const isAtMarket = orderMode === 'Market' || orderMode === 'OneClick';
  if (!isAtMarket && !Number(triggerPrice))
    return toast($st(orderMode === 'Limit' ? 'sf_limit_price_required' : 'sf_trigger_price_required'));
  const close = openSheet(<ExitsOfOpening {...opening} onClose={() => close()} />, ['90%']);
};

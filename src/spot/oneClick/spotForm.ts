import { useEffect, useState } from 'react';
import type { Observable } from 'rxjs';
import { isPerpetual, useSlippageAdvice } from '@/futures/oneClick/slippageAdvice';
import type { CustomOrderSide } from '@/futures/terms/orders';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { AccountTradeType } from '@/wallet/balances/AssetAPILib';
import { SpotLiteApi } from './SpotLiteApi';
import { createOneClickSpotOrder, createSpotOrder, type SpotUIOrder } from './spotOrder';

type Pair = Pick<ExchangeSymbol, 'base' | 'quote'>;

/** Empty while they aren't known. */
interface PairBalance {
  baseBalance: string;
  quoteBalance: string;
  baseTotal: string;
}
const unknown: PairBalance = { baseBalance: '', quoteBalance: '', baseTotal: '' };

/** What the user has of a pair's coins, from the source that the page gives. */
export const useProcessSpotBalance = (
  accountType: AccountTradeType,
  { base, quote }: Pair,
  enabled: boolean,
  source?: (base: string, quote: string) => Observable<Partial<PairBalance>>,
): PairBalance => {
  if (accountType === AccountTradeType.bot && !source)
    throw new Error('!!!! bot 账户应该使用自定义的balance订阅方案, 不能使用 account detail的接口');
  const pair = `${base}/${quote}`;
  const [held, setHeld] = useState({ pair, balance: unknown });
  useEffect(() => {
    if (!enabled || !source) return undefined;
    const following = source(base, quote).subscribe({
      next: ({ baseBalance = '', quoteBalance = '', baseTotal = '' }) =>
        setHeld((last) => {
          const next = { baseBalance, quoteBalance, baseTotal };
          const { balance } = last;
          const isSame =
            last.pair === pair &&
            balance.baseBalance === baseBalance &&
            balance.quoteBalance === quoteBalance &&
            balance.baseTotal === baseTotal;
          return isSame ? last : { pair, balance: next };
        }),
      // The last balance stays.
      error: () => {},
    });
    return () => following.unsubscribe();
  }, [source, base, quote, pair, enabled]);
  return held.pair === pair ? held.balance : unknown;
};

export const useRecommendSlippage = (
  { base, quote, side }: Pair & { side: CustomOrderSide },
  enabled = true,
) =>
  useSlippageAdvice({
    key: ['spotRecommendSlippage', base, quote],
    ask: () => SpotLiteApi.getRecommendSlippage({ base, quote, side }),
    enabled: enabled && base !== '' && quote !== '' && !isPerpetual(base, quote),
    choose: ({ buy_slippage, sell_slippage }) => (side === 'BUY' ? buy_slippage : sell_slippage),
  });

/** Holds until the exchange has recommended one: nobody trades without a limit because the line is bad. */
const usualSlippage = '0.005';

/** How much slippage a one-click order may have: what the exchange recommends, until the user says else. */
export const useSpotSlippageLogic = (pair: Pair, side: CustomOrderSide, enabled = true) => {
  const { slippageData } = useRecommendSlippage({ ...pair, side }, enabled);
  const [chosen, setChosen] = useState<Partial<Record<CustomOrderSide, string>>>({});
  const aiSlippage = slippageData?.slippage;
  // "0" is a choice: no protection.
  const slippage = chosen[side] ?? aiSlippage ?? usualSlippage;
  return {
    slippage,
    aiSlippage,
    isAiSlippage: aiSlippage !== undefined && Number(aiSlippage) === Number(slippage),
    setSlippage: (value: string) => setChosen((last) => ({ ...last, [side]: value })),
  };
};

/** The ways in which a spot form places its order. The requests of one tap share `once`. */
export const useSpotTradeParams = (form: Omit<SpotUIOrder, 'amount' | 'txnID'>) => ({
  createOrder: (amount: string, { txnID }: { txnID?: string } = {}, once?: string) =>
    createSpotOrder({ ...form, amount, txnID }, once),
  createOneClickOrder: (
    amount: string,
    options: { slippage?: string; key_id?: string } = {},
    once?: string,
  ) => createOneClickSpotOrder({ ...form, amount }, options, once),
});

import type { CustomAsset } from '@/futures/account/customAsset';
import type { SymbolSettings } from '@/futures/account/symbolSettings';
import type { LeverageTiers } from '@/futures/pair/allLeverageTiers';
import type { FeeRate, FeeType } from '@/futures/pair/feeRates';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { CustomOrderSide, CustomOrderType } from '@/order/terms';

/** Server data of the account and the pair. */
export interface TradeTerms {
  asset: CustomAsset;
  settings: SymbolSettings;
  tiers: LeverageTiers;
  fee: FeeRate;
}

/** A futures order as entered in the form, with the price at which it is expected to be filled. */
export interface PricedOrder {
  symbol: ExchangeSymbol;
  side: CustomOrderSide;
  orderType: CustomOrderType;
  feeType: FeeType;
  reduceOnly?: boolean;
  quantity: Numeric;
  /** The limit price, or the current price for market orders. */
  tradePrice: SafeDecimal;
}

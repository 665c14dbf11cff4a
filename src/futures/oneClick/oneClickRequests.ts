import type { BookOrder } from '@/futures/terms/bookLevel';
import type { Fields } from '@/network/request/requests';
import type { MarketStep } from './marketStep';

// What the app sends in requests for one-click positions: see `OneClickAPI`.

/** A new position. */
export interface OneClickRequest {
  /** Id of the user's API key. */
  key_id?: string;
  /** Id of the position to copy. */
  copy_from?: string;
  copy_type?: 'copy_trade';
  quote: string;
  hm_order_data: {
    /** Margin of the position, in the quote coin. */
    quote_invest: string;
    /** Additional margin that only moves the liquidation price away. */
    reverse_margin?: string;
    /** Prop-trading stage that pays for the position. */
    investment_from?: string;
    bonus_id?: string;
    /** JSON text that the server stores with the position. */
    ui_extra_data?: unknown;
    tp_sl_params?: string;
    /** Maximum slippage, as a fraction of the price. */
    slippage?: string;
    portfolio: [
      {
        base: string;
        leverage: string;
        side: string;
        mode: string;
        price?: string;
        /** The server rejects the order if it would trade at once. */
        post_only?: true;
      } & Partial<BookOrder>,
    ];
  };
}

/** An increase of an existing position. */
export interface AddedPosition extends Fields {
  hm_order_id: string;
  /** Additional investment, in the quote coin. */
  quote_invest: string;
  /** As in `OneClickRequest`. */
  slippage?: string;
}

export interface SlippageChange {
  hm_order_id: string;
  /** Fraction of the price. "0" removes the limit. */
  slippage: string;
  /** The market order whose slippage changes: it opens, increases, reduces or closes the position. */
  status: MarketStep;
}

/** `end_time`: server time in milliseconds. */
export type TradeQuery = Fields & { base: string; quote: string; end_time?: number };

export interface PositionLimitQuery {
  base: string;
  quote: string;
  leverage: number | string;
  exchange?: string;
}

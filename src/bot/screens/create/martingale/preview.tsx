/*
 * Opens a sheet that lists the planned orders of a martingale before the bot exists. The orders
 * arrive as server-style records, `previewRows` turns them into rows for the direction of the bot,
 * and the order view displays these with the pair and an optional liquidation price.
 */
import { $st } from '@/base/texts/translate';
import { GridFuturesTrend } from '@/base/trade/orderTypes';
import { previewRows } from '@/bot/martingale/ladder';
import { MGTOpenOrdersLine } from '@/bot/screens/components/MGTOpenOrdersLine';
import { presentInSheet } from '@/component/alert/presenters';
import { showDialog } from '@/component/alert/showQuestion';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { Data } from '@/network/answer/fields';
import type { Numeric } from '@/network/number/SafeDecimal';

interface Preview {
  /** Planned orders in the format of the server. */
  orders: readonly Data[];
  symbol: ExchangeSymbol;
  /**
   * Long if omitted. The same value goes to the conversion of the rows and to the view, so both
   * agree on the direction.
   */
  trend?: string;
  liquidationPrice?: Numeric;
}

/** Shows the planned orders of a round. */
export const showPreview = ({ orders, symbol, trend = GridFuturesTrend.long, liquidationPrice }: Preview) =>
  showDialog(presentInSheet(), ({ close }) => (
    <SheetFrame title={$st('martingale_preview')} actions={[{ text: $st('got_it_title'), onPress: close }]}>
      <MGTOpenOrdersLine
        from="preview"
        allOrders={previewRows(orders, trend)}
        estimateLiquidationPrice={liquidationPrice}
        {...{ trend, symbol }}
      />
    </SheetFrame>
  ));

import { useCreateOrderCheck } from '@/account/verification/order/useCreateOrderCheck';
import { openSheet } from '@/component/sheet/appSheet';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { EditOrderForm } from '@/order/views/EditOrderForm';
import { editSpotOrder } from '@/spot/orders/editSpotOrder';
import { useSpotFeeRate } from '@/spot/orders/fees';
import { isPurchase } from '@/spot/orders/isPurchase';
import { spotOrderLockKey, spotOrderQuery } from '@/spot/orders/liveSpotOrders';
import type { SpotOrder } from '@/spot/orders/SpotOrder';
import { useAvailableBalance } from '@/wallet/balances/balanceHooks';
import { BalanceUnknown } from '@/wallet/views/BalanceUnknown';

interface Props {
  order: SpotOrder;
  symbol: ExchangeSymbol;
  onDone: () => void;
}

/** Initial text of a field; empty if the value is unknown. */
const toFieldText = (figure?: number) => (figure ? new SafeDecimal(figure).toFixed() : '');

const EditSpotOrderSheet = ({ order, symbol, onDone }: Props) => {
  const { createOrderVerify: askUserToVerify } = useCreateOrderCheck();
  // `true`: loads the balances while the sheet is open.
  const { baseAvailable, quoteAvailable, isLoading } = useAvailableBalance(true, symbol.base, symbol.quote);
  const feeRate = useSpotFeeRate(symbol);
  const { side, price, amount } = order.exchangeCustomOrder;
  // The order can be filled while the sheet is open.
  const { data: latest = order } = useQuery({ ...spotOrderQuery(order), refetchInterval: 5000 });
  const available = isPurchase(side) ? quoteAvailable : baseAvailable;
  return (
    <EditOrderForm
      symbol={symbol}
      order={{ price: toFieldText(price), amount: toFieldText(amount) }}
      filled={latest.exchangeCustomOrder.filled_amount}
      lockKey={spotOrderLockKey(order.id)}
      missing={isLoading && <BalanceUnknown />}
      // Editing replaces the order. The sheet closes as soon as the old one is cancelled.
      onSave={(edited) =>
        editSpotOrder(order, edited, { symbol, available, feeRate, askUserToVerify, onCancelled: onDone })
      }
      onDone={onDone}
    />
  );
};

export const openEditSpotOrderSheet = (order: SpotOrder, symbol: ExchangeSymbol) => {
  const close = openSheet(<EditSpotOrderSheet order={order} symbol={symbol} onDone={() => close()} />);
};

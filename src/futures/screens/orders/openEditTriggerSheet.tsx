/*
 * Lets the user change a trigger order in a sheet: its trigger price, the price that is watched,
 * limit or market, the order price and the amount. The values, their check and the submission come
 * from `useEditTriggerOrder`. The inputs show `form` and pass each edit to `change` as a partial
 * update, and `EditOrderFrame` supplies saving and closing around them.
 */
import { View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ParamsList } from '@/component/row/ParamsList';
import { openSheet } from '@/component/sheet/appSheet';
import { ErrorText } from '@/component/text/ErrorText';
import { triggerLockKey } from '@/futures/orders/triggerChanges';
import type { FutureTriggerOrder } from '@/futures/orders/triggerOrder';
import { useEditTriggerOrder } from '@/futures/orders/useEditTriggerOrder';
import { OrderTypeDropMenu, PriceTypeDropMenu } from '@/futures/screens/exits/triggerMenus';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { PriceInput, QuantityInput } from '@/market/views/pair/pairInputs';
import type { WithoutUnknowns } from '@/order/terms';
import { EditOrderFrame } from '@/order/views/EditOrderForm';

interface Props {
  /**
   * Orders with values that the app doesn't know are kept out by the type. A caller has to narrow
   * the order first, as `editOf` does with `isUnderstood`.
   */
  order: WithoutUnknowns<FutureTriggerOrder>;
  onDone: () => void;
}

const EditTriggerSheet = ({ order, onDone }: Props) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const symbolInfo = useSymbolWithDefault(order.symbol);
  // One `error` does two things: while it is set, the frame can't save, and its message stands
  // below the inputs.
  const { form, change, currentPrice, error, submit } = useEditTriggerOrder({ order, symbolInfo });
  // For a market order the price input is locked and shows an empty text, but `form.price` itself
  // isn't cleared here. The menu knows only "limit" and "market", so the order type is translated
  // on the way in and out.
  return (
    <EditOrderFrame
      lockKey={triggerLockKey(order.trigger_id)}
      canSave={error === undefined}
      // Saving replaces the order. The sheet closes once the old one is cancelled, to not cover questions about the new one.
      onSave={() => submit(onDone)}
      onDone={onDone}
    >
      <View>
        <ParamsList
          data={[
            {
              title: st('exits_current'),
              value:
                currentPrice === undefined ? '--' : num(currentPrice, { precision: symbolInfo.precision }),
            },
          ]}
        />
      </View>
      <PriceInput
        symbol={symbolInfo}
        label={st('word_trigger_price')}
        value={form.triggerPrice}
        onTextChanged={(triggerPrice) => change({ triggerPrice })}
        suffix={
          <PriceTypeDropMenu type={form.priceType} onChangeType={(priceType) => change({ priceType })} />
        }
      />
      <PriceInput
        symbol={symbolInfo}
        label={st('word_price')}
        value={form.orderType === 'LIMIT' ? form.price : ''}
        onTextChanged={(price) => change({ price })}
        editable={form.orderType === 'LIMIT'}
        suffix={
          <OrderTypeDropMenu
            type={form.orderType === 'LIMIT' ? 'limit' : 'market'}
            // "MARKET_QTY" is a market order by quantity.
            onChangeType={(type) => change({ orderType: type === 'limit' ? 'LIMIT' : 'MARKET_QTY' })}
          />
        }
      />
      <QuantityInput
        symbol={symbolInfo}
        label={st('orders_amount')}
        value={form.amount}
        onTextChanged={(amount) => change({ amount })}
      />
      {error && <ErrorText style={style.error}>{error.message}</ErrorText>}
    </EditOrderFrame>
  );
};

/**
 * The sheet needs a way to close itself before `openSheet` has returned one. The arrow function
 * delays reading `close` until the sheet is done.
 */
export const openEditTriggerSheet = (order: Props['order']) => {
  const close = openSheet(<EditTriggerSheet order={order} onDone={() => close()} />);
};

const styles = createStyles((t) => ({
  error: { ...font.label, color: t.error },
}));

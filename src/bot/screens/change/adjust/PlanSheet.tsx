/*
 * Edits the recurring purchases of a plan, one coin at a time. The outer component reads the
 * purchases that can be changed, keyed by coin, and remembers which coin is selected. The form
 * gets that coin's purchase as its baseline, keeps the edits in its own state and passes both to
 * the functions that compare and send them. Choosing another coin goes back up to the outer
 * component, which then renders a new form.
 */
import { useState } from 'react';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import {
  changeablePurchasesOf,
  changePurchase,
  type Purchase,
  purchaseChanges,
} from '@/bot/change/adjust/recurringPlan';
import { isPositive } from '@/bot/isPositive';
import { purchaseIntervals } from '@/bot/orders/intervals';
import { minPurchase } from '@/bot/orders/recurringPurchase';
import { investmentDecimals } from '@/bot/orderSize/moneyDecimals';
import { ChangeSheet } from '@/bot/screens/change/ChangeSheet';
import type { BotFormProps } from '@/bot/screens/change/openBotSheet';
import { Notes } from '@/bot/screens/components/Notes';
import { IntervalRow } from '@/bot/screens/create/components/IntervalRow';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { coinName } from '@/market/pair/coinName';
import { PriceInput } from '@/market/views/pair/pairInputs';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';

interface PurchaseProps extends BotFormProps {
  base: string;
  /** Interval, amount and price limit for the coin `base` when the sheet opened. */
  currentPurchase: Purchase;
  /** All coins of the plan. */
  bases: readonly string[];
  onChoose: (base: string) => void;
}

/**
 * The parent uses the coin as `key`, so each choice of another coin mounts a new form. Its state
 * starts from that coin's purchase, and edits that weren't sent are dropped. Without the key, the
 * amount typed for one coin would remain in the form of the next.
 */
const PurchaseForm = ({ order, base, currentPurchase, bases, onChoose, onDone }: PurchaseProps) => {
  const st = useStr();
  const num = useNum();
  const symbol = useSymbolWithDefault(`${base}/${order.quote}`);
  const [editedPurchase, setEditedPurchase] = useState(currentPurchase);
  // Merges into the latest state, so a change of one field keeps the other two.
  const updatePurchase = (changes: Partial<Purchase>) =>
    setEditedPurchase((last) => ({ ...last, ...changes }));
  // Undefined until the query has an answer. Until then, the minimum neither blocks the button nor
  // shows a note.
  const { data: minAmount } = useQuery(minPurchase(symbol));
  const precision = investmentDecimals(symbol);
  // An amount equal to the minimum is accepted: with a minimum of 5, 4.9 is too low, but 5 passes.
  const isBelowMinimum =
    minAmount !== undefined && new SafeDecimal(editedPurchase.amount).lessThan(minAmount);
  // A non-positive amount is invalid even while the minimum is unknown. The note below appears
  // only for amounts under a known minimum.
  const isAmountInvalid = !isPositive(editedPurchase.amount) || isBelowMinimum;
  return (
    <ChangeSheet
      {...{ order, onDone }}
      title={st('bot_plan_title')}
      action={st('bot_basket_button')}
      isDisabled={isAmountInvalid || !Object.keys(purchaseChanges(currentPurchase, editedPurchase)).length}
      onSend={() => changePurchase(order, base, currentPurchase, editedPurchase)}
    >
      {bases.length > 1 && (
        <SliderTopBar
          items={bases.map((coin) => ({ title: coinName(coin) }))}
          index={bases.indexOf(base)}
          onSelected={(index) => onChoose(bases[index] ?? base)}
        />
      )}
      <IntervalRow
        title={st('recurring_every')}
        intervals={purchaseIntervals}
        value={editedPurchase.interval}
        onChange={(interval) => updatePurchase({ interval })}
      />
      <TradeInputV2
        label={st('recurring_each')}
        value={editedPurchase.amount}
        onTextChanged={(amount) => updatePurchase({ amount })}
        precision={precision}
        suffix={symbol.quoteDisplay}
        isError={isAmountInvalid}
      />
      <Notes
        notes={[
          isBelowMinimum && {
            text: st('running_amount_least', {
              amount: num(minAmount, { precision, coin: symbol.quoteDisplay }),
            }),
            isWarning: true,
          },
        ]}
      />
      <PriceInput
        symbol={symbol}
        label={st('recurring_price_limit')}
        value={editedPurchase.priceLimit}
        onTextChanged={(priceLimit) => updatePurchase({ priceLimit })}
      />
      <Notes notes={[{ text: st('recurring_price_limit_text') }]} />
    </ChangeSheet>
  );
};

/** Changes interval, amount and price limit of a recurring plan, for one coin at a time. */
const PlanSheet = (props: BotFormProps) => {
  // Only settings that the user has changed since the sheet opened are sent.
  const purchases = changeablePurchasesOf(props.order.recordWhenOpened ?? props.order);
  const bases = [...purchases.keys()];
  // If there is no purchase to change, the lookup below finds nothing and the sheet renders
  // nothing.
  const [selectedBase, setSelectedBase] = useState(bases[0] ?? '');
  const currentPurchase = purchases.get(selectedBase);
  return (
    currentPurchase && (
      <PurchaseForm
        {...props}
        {...{ bases, currentPurchase }}
        key={selectedBase}
        base={selectedBase}
        onChoose={setSelectedBase}
      />
    )
  );
};
export default PlanSheet;

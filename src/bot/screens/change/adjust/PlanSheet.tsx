import { useState } from 'react';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { coinName } from '@/bot/card/figureTexts';
import {
  changeablePurchasesOf,
  changePurchase,
  type Purchase,
  purchaseChanges,
} from '@/bot/change/adjust/recurringPlan';
import { isPositive } from '@/bot/isPositive';
import { purchaseIntervals } from '@/bot/orders/intervals';
import { minPurchase } from '@/bot/orders/recurringPurchase';
import { moneyDecimals } from '@/bot/orderSize/limits';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { ChangeSheet } from '@/bot/screens/change/ChangeSheet';
import type { BotFormProps } from '@/bot/screens/change/openBotSheet';
import { Notes } from '@/bot/screens/components/Notes';
import { IntervalRow } from '@/bot/screens/create/components/IntervalRow';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { PriceInput } from '@/market/views/pair/pairInputs';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';

interface PurchaseProps extends BotFormProps {
  opened: ExchangeOrder;
  base: string;
  set: Purchase;
  bases: readonly string[];
  onChoose: (base: string) => void;
}

const PurchaseForm = ({ order, opened, base, set, bases, onChoose, onDone }: PurchaseProps) => {
  const st = useStr();
  const num = useNum();
  const symbol = useSymbolWithDefault(`${base}/${order.quote}`);
  const [wanted, setWanted] = useState(set);
  const change = (part: Partial<Purchase>) => setWanted((last) => ({ ...last, ...part }));
  const { data: least } = useQuery(minPurchase(symbol));
  const precision = moneyDecimals(symbol);
  const isTooLittle = least !== undefined && new SafeDecimal(wanted.amount).lessThan(least);
  const isWrong = !isPositive(wanted.amount) || isTooLittle;
  return (
    <ChangeSheet
      {...{ order, onDone }}
      title={st('bot_plan_title')}
      action={st('bot_basket_button')}
      isDisabled={isWrong || !Object.keys(purchaseChanges(set, wanted)).length}
      onSend={() => changePurchase(opened, base, set, wanted)}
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
        value={wanted.interval}
        onChange={(interval) => change({ interval })}
      />
      <TradeInputV2
        label={st('recurring_each')}
        value={wanted.amount}
        onTextChanged={(amount) => change({ amount })}
        precision={precision}
        suffix={symbol.quoteDisplay}
        isError={isWrong}
      />
      <Notes
        notes={[
          isTooLittle && {
            text: st('running_amount_least', {
              amount: num(least, { precision, coin: symbol.quoteDisplay }),
            }),
            isWarning: true,
          },
        ]}
      />
      <PriceInput
        symbol={symbol}
        label={st('recurring_price_limit')}
        value={wanted.priceLimit}
        onTextChanged={(priceLimit) => change({ priceLimit })}
      />
      <Notes notes={[{ text: st('recurring_price_limit_text') }, { text: st('bot_plan_note') }]} />
    </ChangeSheet>
  );
};

/** Changes interval, amount and price limit of a recurring plan, for one coin at a time. */
const PlanSheet = (props: BotFormProps) => {
  const [opened] = useState(props.order);
  const purchases = changeablePurchasesOf(opened);
  const bases = [...purchases.keys()];
  const [chosen, setChosen] = useState(bases[0] ?? '');
  const set = purchases.get(chosen);
  return (
    set && (
      <PurchaseForm {...props} {...{ opened, bases, set }} key={chosen} base={chosen} onChoose={setChosen} />
    )
  );
};
export default PlanSheet;

/*
 * Offers the currencies as radio options, with the current one selected at first. A choice goes to
 * `setSyncCurrency`, and the sheet then closes.
 */
import { currencySignOf } from '@/base/currency/currencySigns';
import { useStr } from '@/base/texts/translate';
import { SheetRadioGroup } from '@/component/choice/choiceList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { useOfferedCurrencies, useSyncCurrency } from '@/wallet/worth/accountCurrency';

/** Currencies without a sign have their code instead, such as BTC. */
const titleOf = (currency: string) =>
  currencySignOf(currency) === currency ? currency : `${currency}  ${currencySignOf(currency)}`;

/** Choice of the currency for displayed values. */
export default function CurrencySheet({ onDone }: { onDone: () => void }) {
  const st = useStr();
  const { syncCurrency, setSyncCurrency } = useSyncCurrency();
  // `onDone` runs after a choice as well as on a plain close, so the caller can't tell from it
  // whether the currency changed.
  const choose = (currency: string) => {
    setSyncCurrency(currency);
    onDone();
  };
  // The `type` of an option is the bare currency code, so `choose` never gets the title with the
  // sign.
  return (
    <SheetFrame title={st('assets_currency')} onClose={onDone}>
      <SheetRadioGroup
        data={useOfferedCurrencies().map((currency) => ({ type: currency, title: titleOf(currency) }))}
        defaultType={syncCurrency}
        itemOnPress={({ type }) => choose(type)}
      />
    </SheetFrame>
  );
}

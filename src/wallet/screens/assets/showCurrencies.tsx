/*
 * Lets the user pick the currency for displayed values. The sheet lists the offered currencies
 * with the current one preselected, and a tap stores the choice through `useSyncCurrency` and
 * closes the sheet.
 */
import { currencySignOf } from '@/base/currency/currencySigns';
import { useStr } from '@/base/texts/translate';
import { SheetRadioGroup } from '@/component/choice/choiceList';
import { appSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { useOfferedCurrencies, useSyncCurrency } from '@/wallet/worth/accountCurrency';

/** Currencies without a sign have their code instead, such as BTC. */
const titleOf = (currency: string) =>
  currencySignOf(currency) === currency ? currency : `${currency}  ${currencySignOf(currency)}`;

const CurrencySheet = () => {
  const st = useStr();
  const { syncCurrency, setSyncCurrency } = useSyncCurrency();
  // A tap both stores the currency and dismisses the sheet, without a separate confirmation.
  // Closing the sheet by its frame only dismisses it and leaves the setting as it was.
  const choose = (currency: string) => {
    setSyncCurrency(currency);
    appSheet.dismiss();
  };
  return (
    <SheetFrame title={st('assets_currency')} onClose={() => appSheet.dismiss()}>
      <SheetRadioGroup
        data={useOfferedCurrencies().map((currency) => ({ type: currency, title: titleOf(currency) }))}
        defaultType={syncCurrency}
        itemOnPress={({ type }) => choose(type)}
      />
    </SheetFrame>
  );
};

/** Opens a sheet to choose the currency for displayed values. */
export const showCurrencies = () => appSheet.push({ content: <CurrencySheet /> });

/*
 * Lists the balances that are small enough to be converted, lets the user tick some of them, and
 * converts these into one target coin. The selection holds coin names, and the rows, the sum and
 * the request are derived from it and the latest list on each render. A tap on the button fixes
 * these values in a choice, which `convertSmallBalances` processes together with a confirmation.
 * Its outcome decides whether the selection is cleared.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { SignedInPage } from '@/account/views/SignedInPage';
import { useNum } from '@/base/texts/numbers';
import { $st, useLocale, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { mayHaveSucceeded, reportOutcome } from '@/change/reportOutcome';
import { AlertOb } from '@/component/alert/AlertOb';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton, VButtonType } from '@/component/button/VButton';
import { CheckboxIcon } from '@/component/choice/CheckboxIcon';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { PagedList } from '@/component/list/PagedList';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { PageFooter } from '@/component/page/PageFooter';
import { ErrorText } from '@/component/text/ErrorText';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { balanceFormat } from '@/network/number/moneyFormat';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { useBalancesFull } from '@/wallet/balances/fullBalance';
import { conversionLockKey } from '@/wallet/conversion/conversion';
import { convertSmallBalances, smallBalances } from '@/wallet/conversion/smallBalances';
import { useAmountFormatters } from '@/wallet/worth/accountCurrency';

/**
 * Used for the list, the request and the format of the received amount. These must agree, since
 * the amounts in the list are stated in this coin.
 */
const target = 'USDT';

interface RowProps {
  coin: string;
  /**
   * Decimal text in units of the coin itself. It is multiplied as a `SafeDecimal`: "0.002" at a
   * price of 2345 gives 4.69.
   */
  amount: string;
  /** Price of one coin in US dollars. */
  price?: Numeric;
  /**
   * The row keeps no state of its own, so the list alone decides what is ticked.
   */
  isSelected: boolean;
  onPress: () => void;
}

const SmallBalance = ({ coin, amount, price, isSelected, onPress }: RowProps) => {
  const { balanceText, valueText } = useAmountFormatters();
  const style = useStyle(styles);
  const name = SymbolDataProvider.getCoinDisplay(coin);
  return (
    <TouchableOpacity role="checkbox" aria-checked={isSelected} onPress={onPress} style={style.row}>
      <IconCoinMarket type="coin" target={coin} size={24} />
      <Text style={style.name}>{name}</Text>
      <View style={style.figures}>
        <Text style={style.amount}>{balanceText(amount, coin)}</Text>
        <Text style={style.value}>
          {price === undefined ? '--' : `≈ ${valueText(new SafeDecimal(amount).times(price))}`}
        </Text>
      </View>
      <CheckboxIcon isOn={isSelected} />
    </TouchableOpacity>
  );
};

const SmallBalances = () => {
  const st = useStr();
  const num = useNum();
  // `hide` masks the amount if the user has hidden all balances.
  const { hide } = useAmountFormatters();
  const style = useStyle(styles);
  const { data, error, isFetching, refetch } = useQuery({
    ...smallBalances(target),
    refetchInterval: 15_000,
  });
  // Undefined until the balances are loaded. Rows then show "--" as their value, but can still be
  // selected, because the conversion doesn't use these prices.
  const prices = useBalancesFull(useLocale())?.prices;
  // Holds names instead of rows, because each refetch brings new rows with new amounts. A selected
  // coin that vanishes from the list no longer counts in `selectedRows`, but is ticked again if it
  // returns.
  const [selected, setSelected] = useState<readonly string[]>([]);
  const isBusy = useBusy(conversionLockKey);
  const selectedRows = (data ?? []).filter(({ coin }) => selected.includes(coin));
  // NaN if the server omits the amount of a selected coin.
  const received = selectedRows.reduce((sum, row) => sum.plus(row.received), new SafeDecimal(0));
  // Formatted text for display. Calculations and the request use `received`, which isn't rounded
  // for display.
  const sum = num(received, balanceFormat(received, target));

  // Builds a new array instead of changing the old one, since React and the list's `extraData`
  // detect a change by identity.
  const toggle = (coin: string) =>
    setSelected(
      selected.includes(coin)
        ? selected.filter((selectedCoin) => selectedCoin !== coin)
        : [...selected, coin],
    );

  // Works with the values of the render in which the user tapped. A refetch while the confirmation
  // is open doesn't change them, so the request can be checked against what the user saw.
  const convert = () => {
    const coins = selectedRows.map(({ coin }) => coin);
    const names = coins.map((coin) => SymbolDataProvider.getCoinDisplay(coin)).join(', ');
    // Opens only when `convertSmallBalances` subscribes, after its checks.
    const confirmation = AlertOb({
      title: st('swap_small_title'),
      content: st('swap_small_confirm', { amount: sum, coins: names }),
      okText: st('swap_button'),
    });
    // `amounts` and `received` are compared with the latest ones before the request.
    const amounts = Object.fromEntries(selectedRows.map(({ coin, amount }) => [coin, amount]));
    // `toFixed` without an argument keeps all decimals and writes no exponent. The sum can't be
    // NaN here, as the button is disabled in that case.
    const choice = { coins, target, amounts, received: received.toFixed() };
    void convertSmallBalances(choice, confirmation, (outcome) => {
      // `reply` is the received amount.
      const amount =
        outcome.status === 'accepted' ? num(outcome.reply, balanceFormat(outcome.reply, target)) : '';
      reportOutcome({ title: $st('swap_done_into', { amount, coin: target }) })(outcome);
      // Also covers outcomes that leave the result open, so that a second tap can't convert the
      // same coins again. After a certain failure the selection stays for another attempt.
      if (mayHaveSucceeded(outcome)) setSelected([]);
    });
  };

  // True only for a loaded, empty list. While `data` is undefined, the code goes on to
  // `PagedList`, which receives the error and the loading state.
  if (data?.length === 0)
    return (
      <EmptyComponent
        drawing="coins"
        text={st('swap_small_none')}
        style={{ paddingTop: 96, paddingHorizontal: 16 }}
      />
    );
  return (
    <>
      <PagedList
        // Regular updates don't show the loading indicator.
        list={{ listData: data, error, refreshing: isFetching && !data, refresh: () => refetch() }}
        extraData={[selected, prices]}
        keyExtractor={({ coin }) => coin}
        renderItem={({ item: { coin, amount } }) => (
          <SmallBalance
            coin={coin}
            amount={amount}
            price={prices?.[coin]?.price_in_usd}
            isSelected={selected.includes(coin)}
            onPress={() => toggle(coin)}
          />
        )}
        stale={st('records_stale')}
      />
      {Boolean(data?.length) && (
        <PageFooter style={style.footer}>
          {received.isNaN() && <ErrorText style={style.value}>{st('error_code_FIGURE_UNKNOWN')}</ErrorText>}
          <VButton
            type={VButtonType.primary}
            text={
              selectedRows.length
                ? st('swap_small_button_amount', { amount: hide(sum) })
                : st('swap_small_button')
            }
            loading={isBusy}
            disabled={!selectedRows.length || received.isNaN()}
            onPress={convert}
          />
        </PageFooter>
      )}
    </>
  );
};

/** Converts small balances into USDT. */
export default function AssetSwap() {
  // The list is a component of its own, so its queries start only when `SignedInPage` renders its
  // children.
  const st = useStr();
  return (
    <SignedInPage title={st('swap_small_title')}>
      <SmallBalances />
    </SignedInPage>
  );
}

/**
 * The name takes the free width and so pushes the figures and the checkbox to the end of the row.
 * Digits of equal width keep the amounts aligned between rows.
 */
const styles = createStyles((t) => ({
  row: { minHeight: 64, flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16 },
  name: { flex: 1, ...font.large, fontWeight: '600', color: t.accent },
  figures: { alignItems: 'flex-end', gap: 2 },
  amount: { ...font.body, color: t.accent, fontVariant: ['tabular-nums'] },
  footer: { gap: 8 },
  value: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
}));

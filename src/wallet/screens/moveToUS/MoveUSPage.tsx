/*
 * Leads a signed-in user through what has to be settled before the move: it shows the open items,
 * lets the user choose coins to sell, and offers one main action in the footer. The coins and
 * pairs come from `useCoinsToSell`. The page itself stores only which coins were unticked, and
 * derives the selection, the total and the button text from that on each render. `sell` passes the
 * selection with a confirmation to `sellCoins`, whose result goes to `reportSales`. Once no coin
 * can be sold, the footer offers the download instead.
 */
import { useState } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { SignedInPage } from '@/account/views/SignedInPage';
import { navigate } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { AlertOb } from '@/component/alert/AlertOb';
import { VButton, VButtonType } from '@/component/button/VButton';
import { LinkButton } from '@/component/form/LinkButton';
import { SkeletonRows } from '@/component/list/SkeletonRows';
import { StaleNotice } from '@/component/list/StaleNotice';
import { PageFooter } from '@/component/page/PageFooter';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { amountOn, pairToSellOn, saleValueOf } from '@/wallet/moveToUS/coinsToSell';
import { useMoveUSConfigure } from '@/wallet/moveToUS/moveConfig';
import { saleLockKey } from '@/wallet/moveToUS/saleLocks';
import { sellCoins } from '@/wallet/moveToUS/sellCoins';
import { useAmountFormatters } from '@/wallet/worth/accountCurrency';
import { CoinsToSell } from './CoinsToSell';
import { OpenItemsList } from './OpenItemsList';
import { reportSales } from './reportSales';
import { useCoinsToSell } from './useCoinsToSell';

/**
 * The steps: close open orders and bots, and sell the coins that the new edition doesn't support. Then the user can download its
 * app.
 */
const Preparation = () => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { bottom } = useSafeAreaInsets();
  const { year_minute } = useDateFormatter();
  const { hide } = useAmountFormatters();
  // Can be missing. Then the heading and text fall back to translations, and the date and the
  // download are left out.
  const move = useMoveUSConfigure();
  const { valueGroups, isComplete, hasFailed, retry, pairs } = useCoinsToSell();
  // Stores what is excluded, not what is selected, so coins that load later start out selected and
  // the set needs no update when the list changes.
  const [excludedCoins, setExcludedCoins] = useState<ReadonlySet<string>>(new Set());
  const isBusy = useBusy(saleLockKey);

  // Flat, but in the order of the groups, which the button and the confirmation then follow.
  // `CoinsToSell` still gets the groups.
  const listedCoins = valueGroups.flat();
  // `obstacle`: why a coin can't be sold, such as an amount below the minimum order. The user can still withdraw it.
  const sellable = listedCoins.filter(({ obstacle }) => !obstacle);
  // If XRP and DOGE can be sold and DOGE is unticked, only XRP remains. A coin with an `obstacle`
  // can't get in, whatever `excludedCoins` holds.
  const selectedCoins = sellable.filter(({ coin }) => !excludedCoins.has(coin));
  // In US dollars. Coins without a price aren't sellable.
  const total = SafeDecimal.sum(0, ...selectedCoins.map((coin) => saleValueOf(coin, pairs)));
  // The button passes this text through `hide`, while the confirmation shows it as it is.
  const value = num(total, { precision: 2, pad: true, coin: 'USDT' });
  // Depends on the sellable coins, not the selected ones. If the user unticks all of them, the
  // footer keeps a disabled sell button instead of switching to the download.
  const hasSale = sellable.length > 0;
  const url = move?.downloadUrl;
  const download = () => url && navigate('link', { url });
  // While the coins are loading, the button for the download stays hidden, as there may be some to sell first.
  const canDownload = Boolean(url) && (isComplete || hasFailed);
  // Has one name for each selected coin, so its length also serves as the count on the button.
  const names = selectedCoins.map(({ coin }) => SymbolDataProvider.getCoinDisplay(coin));

  // Builds a new set each time, because React compares state by reference and would not render
  // again for a set changed in place.
  const toggle = (coin: string) =>
    setExcludedCoins(
      excludedCoins.has(coin)
        ? new Set([...excludedCoins].filter((excludedCoin) => excludedCoin !== coin))
        : new Set([...excludedCoins, coin]),
    );
  // Amounts, total and sales come from the same render, so what the user confirms and what is sold
  // are the same selection.
  const sell = () => {
    // These texts are only for the dialog and show the amount that fits the pair. The sales below
    // carry the unformatted `available`.
    const amounts = selectedCoins.map(({ coin, available }) =>
      num(amountOn(pairToSellOn(coin, pairs) ?? {}, available), {
        precision: 8,
        coin: SymbolDataProvider.getCoinDisplay(coin),
      }),
    );
    // Not awaited here. `sellCoins` receives it together with the sales, as it must send nothing
    // if a price gets worse while the user reads.
    const confirmation = AlertOb({
      title: st('move_confirm_title', { coins: amounts.join(', ') }),
      content: st('move_confirm_text', { value }),
      okText: st('move_confirm_sell'),
    });
    const sales = selectedCoins.map(({ coin, available, worth = '0' }) => ({
      coin,
      amount: available,
      worth,
    }));
    // Nothing waits for the promise: the outcome, including partly sold coins, reaches the user
    // through `reportSales`.
    void sellCoins(sales, pairs, confirmation, reportSales);
  };

  // The failure notice, the skeleton and the note for an empty list exclude each other, as
  // `hasFailed` implies that the list isn't complete. `CoinsToSell` is rendered in all three
  // cases. While a coin can be sold, the download is a link in the page, so that selling isn't a
  // condition for it. The two footer buttons have different keys, so React mounts a new button
  // instead of reusing the one for selling when the last sellable coin is gone.
  return (
    <>
      <ScrollView contentContainerStyle={{ paddingBottom: bottom + 24 }}>
        <View style={style.header}>
          <Text role="heading" style={style.title}>
            {move?.title ?? st('move_title')}
          </Text>
          <Text style={style.text}>{move?.content ?? st('move_text')}</Text>
          {Boolean(move?.endTime) && (
            <Text style={style.until}>{st('move_until', { date: year_minute(move?.endTime ?? 0) })}</Text>
          )}
        </View>

        <Text style={style.section}>{st('move_open')}</Text>
        <OpenItemsList />

        <Text style={style.section}>{st('move_coins')}</Text>
        {hasFailed && <StaleNotice text={st('move_coins_failed')} onRetry={retry} />}
        {!isComplete && !hasFailed && <SkeletonRows count={2} rowHeight={64} />}
        {isComplete && !listedCoins.length && <Text style={style.note}>{st('move_coins_none')}</Text>}
        <CoinsToSell valueGroups={valueGroups} excludedCoins={excludedCoins} onToggle={toggle} />
        <View style={style.links}>
          {listedCoins.some(({ obstacle }) => obstacle === 'tooLittle') && (
            <LinkButton text={st('move_small_swap')} onPress={() => navigate('AssetSwap')} />
          )}
          {listedCoins.length > 0 && (
            <LinkButton text={st('move_withdraw')} onPress={() => navigate('withdraw')} />
          )}
          {hasSale && url && <LinkButton text={st('move_download')} onPress={download} />}
        </View>
      </ScrollView>
      {(hasSale || canDownload) && (
        <PageFooter>
          {hasSale ? (
            <VButton
              key="sell"
              type={VButtonType.primary}
              text={
                names.length
                  ? st('move_sell', { count: names.length, coins: names.join(', '), value: hide(value) })
                  : st('move_sell_none')
              }
              loading={isBusy}
              disabled={!names.length}
              onPress={sell}
            />
          ) : (
            <VButton
              key="download"
              type={VButtonType.primary}
              text={st('move_download')}
              onPress={download}
            />
          )}
        </PageFooter>
      )}
    </>
  );
};

/** Steps before an account in the United States can move to another edition, and a link to its app. */
export default function MoveUSPage() {
  const st = useStr();
  // `Preparation` is a component of its own, so its hooks run only when `SignedInPage` renders its
  // children.
  return (
    <SignedInPage title={st('move_page')}>
      <Preparation />
    </SignedInPage>
  );
}

/**
 * Fonts are spread before `fontWeight`, so that the weight given here wins.
 */
const styles = createStyles((t) => ({
  header: { paddingHorizontal: 16, paddingTop: 16, gap: 8 },
  title: { ...font.title, fontWeight: '600', color: t.accent },
  text: { ...font.body, color: t.secondary },
  until: { ...font.body, fontWeight: '600', color: t.accent },
  section: {
    paddingHorizontal: 16,
    paddingTop: 32,
    paddingBottom: 4,
    ...font.large,
    fontWeight: '600',
    color: t.accent,
  },
  note: { paddingHorizontal: 16, ...font.body, color: t.secondary },
  links: { paddingHorizontal: 16, paddingTop: 8 },
}));

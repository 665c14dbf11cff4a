/*
 * Shows what a card payment will buy, lets the user choose a card and starts the payment. The
 * amount and the currencies come from the route's parameters, while price, fee and cards come from
 * hooks. Fee and price are joined into `terms`, from which the displayed quantity is calculated,
 * and a tap hands the settled version of these terms to `payForCoins`, so the payment refers to
 * what was on display. Without a card, the main button leads to adding one instead, and the new
 * card then becomes the selected one.
 */
import Headset from 'lucide-react-native/icons/headset';
import { Text, View } from 'react-native';
import { AccountFormPage } from '@/account/views/AccountFormPage';
import { usePageActive } from '@/base/activity/usePageActive';
import { DataReportTool } from '@/base/report/DataReportTool';
import { navigate } from '@/base/route/navigation';
import { usePageGoBack } from '@/base/route/usePageGoBack';
import { useParams } from '@/base/route/useParams';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { useSettledValue } from '@/change/useSettledValue';
import { VButton, VButtonType } from '@/component/button/VButton';
import { LinkButton } from '@/component/form/LinkButton';
import { NavigationRight } from '@/component/header/navigationParts';
import { ParamsList } from '@/component/row/ParamsList';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { BankCard } from '@/wallet/cardPurchase/cardService';
import { boughtPrecision, cardPriceFormat, fiatPrecision } from '@/wallet/cardPurchase/purchaseAmount';
import { useCardFee } from '@/wallet/cardPurchase/useCardFee';
import { useCardMarkup } from '@/wallet/cardPurchase/useCardMarkup';
import { useCardPrice } from '@/wallet/cardPurchase/useCardPrice';
import { forSignedIn } from '@/wallet/screens/fiat/forSignedIn';
import { LoadingOrError } from '@/wallet/screens/fiat/LoadingOrError';
import { AddCard } from './AddCard';
import { CardChoice, cardName } from './CardChoice';
import { cardPaymentLockKey, payForCoins } from './payForCoins';
import { ReplacePage } from './ReplacePage';
import { useCardChoice } from './useCardChoice';
import { useNavToBindCard } from './useNavToBindCard';

/**
 * `Page` renders this only if `amount` isn't empty, so the calculation of `coins` doesn't have to
 * deal with the empty default of that parameter.
 */
const ChooseCard = () => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { accent } = useTheme();
  // The user pays `amount` in `currency` for the coin `targetCurrency`. `targetAmount` is the quantity on the previous page, which
  // the user has typed if `isInCoins` is set. This page calculates the current quantity (`coins`).
  const {
    amount = '',
    currency = '',
    targetAmount,
    targetCurrency = '',
    selectedCardId,
    isInCoins,
  } = useParams('QuickBuyCryptoChooseCard') ?? {};
  const isActive = usePageActive();
  const { list, error, refetch, selectedCard, choose, feeCardId } = useCardChoice(selectedCardId);
  usePageGoBack(() => DataReportTool.report('bank_card_choose_click', { click_action: 'back' }));
  // A card that was just added becomes the selection, so the main button turns from adding a card
  // into paying with the new one.
  const bind = useNavToBindCard(({ id }) => choose(id));
  // `feeCardId` also exists without a card, for the general fee.
  const fee = useCardFee(amount, currency, feeCardId).data?.fee;
  const { data: rate } = useCardPrice(targetCurrency, currency, isActive);
  const markup = useCardMarkup(targetCurrency, currency, rate);
  // Found by the key that is exported next to `payForCoins`, so the button can show the progress
  // of a payment without any state in this component.
  const isPaying = useBusy(cardPaymentLockKey);
  // Shows a value that isn't known yet, such as the fee during loading, as `--`. A zero would look
  // like a real amount.
  const money = (value: string | undefined) =>
    value === undefined ? '--' : num(value, { precision: fiatPrecision, pad: true, coin: currency });
  // Exists only if both the fee and a positive price are known. The comparison protects the
  // division below from zero, and it also fails for text that isn't a number, as `Number` then
  // returns NaN. While this is undefined, `coins` is too, which disables paying.
  const terms =
    fee !== undefined && rate !== undefined && Number(rate) > 0 ? { price: rate, fee } : undefined;
  // The fee is contained in what the user pays, so it is deducted before the conversion. For 100
  // USD with a fee of 2 USD, at 1.01 USD per coin, that is 98 / 1.01 = 97.0297…, which the page
  // shows as 97.02 USDT.
  const coins = terms && new SafeDecimal(amount).minus(terms.fee).div(new SafeDecimal(terms.price));
  // A price that changes right before the tap doesn't count, as the user can't have read it.
  const getSettledTerms = useSettledValue(terms, { displayedText: coins?.toFixed() });

  // Uses the settled terms instead of `terms` from the last render, which can already contain a
  // newer price.
  const pay = ({ id }: BankCard) => {
    const displayedTerms = getSettledTerms();
    // Without settled terms there is no price that the user can have agreed to, so the tap has no
    // effect.
    if (!displayedTerms) return;
    // If the user typed the quantity, it identifies a retry, as `amount` changes with the price.
    const typedCoins = isInCoins ? targetAmount : undefined;
    // Not awaited, as the button follows the payment through `isPaying`.
    void payForCoins(
      { cardId: id, amount, fiat: currency, coin: targetCurrency, typedCoins },
      displayedTerms,
    );
  };

  // The main button pays if there is a card, which needs `coins`, and otherwise adds a card, which
  // works without a price. It also waits for `list`: `selectedCard` is undefined during loading
  // too, and a user who has cards would otherwise be sent to add another. `AddCard` appears only
  // next to a selected card, as the main button does the same without one.
  return (
    <AccountFormPage
      title={st('quick_buy_crypto_choose_card')}
      right={
        <NavigationRight
          icon={<Headset size={20} color={accent} />}
          label={st('word_support')}
          onPress={() => navigate('SupportPage')}
        />
      }
      footer={
        <VButton
          type={VButtonType.primary}
          text={
            selectedCard
              ? st('quick_buy_crypto_pay', { amount: money(amount) })
              : st('quick_buy_crypto_add_card')
          }
          disabled={!list || (selectedCard !== undefined && coins === undefined)}
          loading={isPaying}
          onPress={() => void (selectedCard ? pay(selectedCard) : bind())}
        />
      }
    >
      <View style={style.sum}>
        <Text style={style.label}>{st('word_you_get_about')}</Text>
        <Text style={style.coins}>
          {coins
            ? num(coins, { precision: boughtPrecision(targetCurrency), coin: targetCurrency })
            : `-- ${targetCurrency}`}
        </Text>
      </View>
      <ParamsList
        omitEmpty
        data={[
          { title: st('quick_buy_crypto_you_pay'), value: money(amount) },
          { title: st('quick_buy_crypto_fee'), value: money(fee) },
          {
            title: st('quick_buy_crypto_price', { coin: targetCurrency }),
            value:
              rate === undefined ? '--' : num(rate, { ...cardPriceFormat(rate, currency), coin: currency }),
          },
          {
            title: st('quick_buy_crypto_margin'),
            value: num(markup, { style: 'percent', precision: 1, rounding: 'half_up', sign: 'always' }),
          },
          { title: st('quick_buy_crypto_card'), value: selectedCard && cardName(selectedCard) },
        ]}
      />
      <View style={style.cards}>
        {list && <CardChoice cards={list} selectedId={selectedCard?.id} onSelect={choose} />}
        {!list && <LoadingOrError error={error} onRetry={refetch} height={64} />}
        {selectedCard && <AddCard onPress={() => void bind()} />}
        {list !== undefined && list.length > 0 && (
          <LinkButton
            text={st('quick_buy_crypto_manage_cards')}
            isSubtle
            onPress={() => navigate('QuickBuyCryptoManageCard')}
          />
        )}
      </View>
      <Text style={style.note}>{st('quick_buy_crypto_price_note')}</Text>
    </AccountFormPage>
  );
};

/** A reload loses the amount, so the user starts again. */
const Page = () =>
  useParams('QuickBuyCryptoChooseCard')?.amount ? <ChooseCard /> : <ReplacePage page="QuickBuyCrypto" />;

/** Selects the card for a payment, and shows the resulting quantity. */
export default forSignedIn('quick_buy_crypto_choose_card', Page);

/**
 * The digits of `coins` have equal widths, so the centered quantity doesn't jitter when a new
 * price changes it.
 */
const styles = createStyles((t) => ({
  sum: { alignItems: 'center', gap: 4 },
  label: { ...font.body, color: t.secondary },
  coins: {
    ...font.figure,
    fontWeight: '600',
    textAlign: 'center',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  cards: { gap: 8 },
  note: { ...font.label, color: t.secondary },
}));

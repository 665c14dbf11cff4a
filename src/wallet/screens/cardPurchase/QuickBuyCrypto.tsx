/*
 * Collects what a card purchase needs before a card is picked: coin, payment currency and an
 * amount in either of them. The state holds the raw text and its mode; price, limits and fee come
 * from queries, and `readPurchase` combines them on each render into one `purchase` for the amount
 * field, the unit switch and the button. `buttonContent` reduces the requests and the amount to
 * one label and action, and hands the order to `chooseCard` only once all of it is known. The
 * payment lock drives both the button's spinner and the notice above the form.
 */
import Headset from 'lucide-react-native/icons/headset';
import History from 'lucide-react-native/icons/history';
import { useState } from 'react';
import { Text, View } from 'react-native';
import { AccountFormPage } from '@/account/views/AccountFormPage';
import { usePageActive } from '@/base/activity/usePageActive';
import { DataReportTool } from '@/base/report/DataReportTool';
import { navigate } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton, VButtonType } from '@/component/button/VButton';
import { LinkButton } from '@/component/form/LinkButton';
import { useNumberText } from '@/component/form/number/useNumberText';
import { useQuery } from '@/network/query/useQuery';
import { useCardBuyCryptoMaintainStatus } from '@/wallet/cardPurchase/cardMaintenance';
import { cardLimits } from '@/wallet/cardPurchase/cardService';
import {
  estimatePayment,
  type InputMode,
  maxCardAmount,
  precisionOf,
  readPurchase,
} from '@/wallet/cardPurchase/purchaseAmount';
import { useCardFee } from '@/wallet/cardPurchase/useCardFee';
import { useCardPrice } from '@/wallet/cardPurchase/useCardPrice';
import { forSignedIn } from '@/wallet/screens/fiat/forSignedIn';
import { UnansweredNotice } from '@/wallet/views/UnansweredNotice';
import { AmountEntry } from './AmountEntry';
import { BankTransferLink } from './BankTransferLink';
import { Keypad } from './Keypad';
import { useAmountLimitNotice } from './notices';
import { cardPaymentLockKey } from './payForCoins';
import { PurchaseChoices } from './PurchaseChoices';
import { QuickAmounts } from './QuickAmounts';
import { useCardChoice } from './useCardChoice';
import { useChooseCard } from './useChooseCard';
import { useQuickBuyFiat } from './useQuickBuyFiat';

/**
 * Form to buy coins with a bank card. The user enters an amount in the payment currency (`fiat`) or in coins (`crypto`), and
 * chooses the card on the next page.
 */
const Purchase = () => {
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  const isActive = usePageActive();
  // The route's coin is only the initial value: a later change of the parameter doesn't replace
  // what the user has selected.
  const [coin, setCoin] = useState(useParams('QuickBuyCrypto')?.coin ?? 'USDT');
  // The text carries no unit. Only `mode` tells whether `100` means money or coins, so code that
  // changes one has to consider the other.
  const [text, setText] = useState('');
  const [mode, setMode] = useState<InputMode>('fiat');
  // Shared by the on-screen keypad and hardware keyboards.
  const typed = useNumberText({
    value: text,
    onTextChanged: setText,
    precision: precisionOf[mode],
    maxValue: maxCardAmount,
  });
  // `fiat` is empty until the currency is known, and the requests below wait for that. The rest,
  // `fiats`, provides `hasFailed` and `retry`.
  const { fiatList, fiat, setFiat, checkPhone: needsPhoneNumber, ...fiats } = useQuickBuyFiat();
  const { cardBuyCryptoMaintainStatus: isClosed } = useCardBuyCryptoMaintainStatus();
  // Price and limits depend on the currency, and are needed only while the page is active.
  const enabled = isActive && fiat !== '';
  const priceQuery = useCardPrice(coin, fiat, enabled);
  const limits = useQuery({ ...cardLimits(fiat), enabled });
  const isPaying = useBusy(cardPaymentLockKey);
  // Opens the page for choosing a card, or explains what the user lacks, such as a phone number.
  const chooseCard = useChooseCard(needsPhoneNumber, limits.data);
  const showLimits = useAmountLimitNotice();

  /** Price of one coin in the payment currency. */
  const price = priceQuery.data;
  // `isTyped` debounces the requests.
  const fee = useCardFee(estimatePayment(text, mode, price), fiat, useCardChoice().feeCardId, {
    isTyped: true,
  });
  // Undefined until loaded. An amount can't slip through unchecked meanwhile, because the button
  // also requires `limits.data`.
  const { min, max } = limits.data ?? {};
  // Has to follow the fee request: `estimatePayment` gives that request a payment from text, mode
  // and price alone, and the resulting rate then goes into the final amounts here.
  const purchase = readPurchase(text, mode, { price, feeRate: fee.data?.feeRate, min, max });

  // Carries the amount over to the other unit: if a payment of 100 buys 95 coins, the field
  // changes from 100 to 95. Where no conversion exists, for example without a price, the field is
  // cleared, because the old number would otherwise be read in the wrong unit.
  const switchMode = () => {
    const nextMode = mode === 'fiat' ? 'crypto' : 'fiat';
    const converted = nextMode === 'fiat' ? purchase.payAmount : purchase.coinAmount;
    setMode(nextMode);
    setText(purchase.amountStatus === 'empty' ? '' : (converted ?? ''));
  };

  // An error counts only if there is no value to work with. When a refresh fails but earlier data
  // remains, the form stays usable; the next two flags follow the same rule.
  const hasPriceFailed = priceQuery.error && !price;
  const haveLimitsFailed = limits.error && !limits.data;
  const haveFiatsFailed = fiats.hasFailed && !fiat;
  const retryLoading = () => {
    // Price and limits are only loaded once the currency is known.
    if (!fiat) {
      // Price and limits need no retry here: a known currency enables their requests.
      fiats.retry();
      return;
    }
    // Requests both again, even if only one of them has failed.
    void priceQuery.refetch();
    void limits.refetch();
  };
  /** Label of the button, and its action unless it is disabled. */
  const buttonContent = (): [title: string, onPress?: () => void] => {
    // The order of the checks decides what the user reads. Failures come before loading, because a
    // failed request has no data either and would otherwise look as if it were still loading. An
    // entry without an action leaves the button disabled.
    if (isClosed) return [st('quick_buy_crypto_closed')];
    if (hasPriceFailed || haveLimitsFailed || haveFiatsFailed)
      return [st('quick_buy_crypto_price_failed'), retryLoading];
    if (!price || !limits.data) return [st('quick_buy_crypto_price_loading')];
    // The amount is judged only after price and limits are present, so the user isn't asked to
    // change it on incomplete grounds.
    if (purchase.amountStatus === 'empty') return [st('quick_buy_crypto_enter_amount')];
    if (purchase.amountStatus !== 'payable') return [st('quick_buy_crypto_change_amount')];
    const { payAmount: amount, coinAmount: targetAmount = '' } = purchase;
    // For an amount in coins, the payment depends on the card fee, which is still loading or has failed.
    if (!amount)
      return fee.error
        ? [st('quick_buy_crypto_price_failed'), () => void fee.refetch()]
        : [st('quick_buy_crypto_price_loading')];
    // Amounts, rate and currencies come from the same render and therefore belong together.
    // `isInCoins` passes on which side the user typed, the quantity or the payment.
    return [
      st('quick_buy_crypto_next'),
      () => {
        DataReportTool.report('bank_card_page_click', { click_action: 'next' });
        void chooseCard({
          amount,
          currency: fiat,
          targetAmount,
          targetCurrency: coin,
          rate: price,
          isInCoins: mode === 'crypto',
        });
      },
    ];
  };
  const [buttonTitle, onButtonPress] = buttonContent();

  return (
    <AccountFormPage
      title={st('quick_buy_crypto_title')}
      right={
        <View style={style.icons}>
          <TouchableOpacity
            aria-label={st('quick_buy_crypto_orders')}
            onPress={() => navigate('QuickBuyCryptoOrders')}
            style={style.icon}
          >
            <History size={20} color={theme.accent} />
          </TouchableOpacity>
          <TouchableOpacity
            aria-label={st('word_support')}
            onPress={() => navigate('SupportPage')}
            style={style.icon}
          >
            <Headset size={20} color={theme.accent} />
          </TouchableOpacity>
        </View>
      }
      footer={
        <>
          <Keypad text={typed.text} onChange={typed.onChangeText} />
          <VButton
            type={VButtonType.primary}
            text={buttonTitle}
            disabled={!onButtonPress}
            loading={isPaying}
            onPress={onButtonPress}
          />
        </>
      }
    >
      <UnansweredNotice
        lockKey={cardPaymentLockKey}
        history={() => navigate('QuickBuyCryptoOrders', { list: 'all' })}
      />
      <PurchaseChoices
        coin={coin}
        onCoin={(selected) => {
          // A quantity typed for one coin makes no sense for another, so it is cleared. A payment
          // amount stays, and so does the text when the same coin is selected again.
          if (mode === 'crypto' && selected !== coin) setText('');
          setCoin(selected);
        }}
        fiat={fiat}
        fiatList={fiatList}
        onFiat={(selected) => {
          // The mirror case: a payment typed in the old currency is cleared, while a quantity of
          // coins stays.
          if (mode === 'fiat' && selected !== fiat) setText('');
          setFiat(selected);
        }}
      />
      <AmountEntry {...{ typed, mode, coin, fiat, purchase, price }} onSwitchMode={switchMode} />
      <QuickAmounts
        min={limits.data && Number(limits.data.min ?? 0)}
        onChoose={(amount) => {
          // Quick amounts are payments, so the mode has to change along with the text. In `crypto`
          // mode, a press on 100 would otherwise mean 100 coins.
          setMode('fiat');
          setText(amount);
        }}
      />
      <Text style={style.tip}>{st('quick_buy_crypto_withdraw_tip')}</Text>
      <View style={style.links}>
        {/* Each link has a fixed place, so that it doesn't move when the other one appears. */}
        <View>
          {limits.data && (
            <LinkButton
              text={st('quick_buy_crypto_limits')}
              isSubtle
              onPress={() => limits.data && showLimits(limits.data)}
            />
          )}
        </View>
        <View>
          <BankTransferLink />
        </View>
      </View>
    </AccountFormPage>
  );
};

/** Buys coins with a bank card. */
export default forSignedIn('quick_buy_crypto_title', Purchase);

/**
 * May stand below `Purchase`, which reads it only while rendering, when the module has already
 * been evaluated.
 */
const styles = createStyles((t) => ({
  // Aligns the last icon with the page's content.
  icons: { flexDirection: 'row', justifyContent: 'flex-end', paddingEnd: 4 },
  icon: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  tip: { ...font.body, textAlign: 'center', color: t.secondary },
  links: {
    minHeight: 44,
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'space-between',
    columnGap: 16,
  },
}));

import ArrowUpDown from 'lucide-react-native/icons/arrow-up-down';
import Headset from 'lucide-react-native/icons/headset';
import History from 'lucide-react-native/icons/history';
import { useState } from 'react';
import { Text, TextInput, View } from 'react-native';
import { lastValueFrom } from 'rxjs';
import { AccountFormPage } from '@/account/views/AccountFormPage';
import { useBusy } from '@/component/change/busy';
import { useQuery } from '@/network/query/useQuery';
import { usePageActive } from '@/base/activity/usePageActive';
import { navigate } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton, VButtonType } from '@/component/button/VButton';
import { LinkButton } from '@/component/form/LinkButton';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { toast } from '@/component/toast/toast';
import { DataReportTool } from '@/network/report/DataReportTool';
import { cardLimits, cardOrderCheck } from '../../cardPurchase/cardService';
import { useCardBuyCryptoMaintainStatus } from '../../cardPurchase/cardMaintenance';
import {
  acceptAmount,
  estimatePrecision,
  fiatPrecision,
  type InputMode,
  precisionOf,
  readPurchase,
  roughPayment,
} from '../../cardPurchase/purchaseAmount';
import { useCardFee } from '../../cardPurchase/useCardFee';
import { useCardPrice } from '../../cardPurchase/useCardPrice';
import { forSignedIn } from '../fiat/forSignedIn';
import { codeOf, refusalToast } from './cardRefusals';
import { Keypad } from './Keypad';
import { useAmountLimitNotice, useForbidBuyForKycNotice } from './notices';
import { OtherWays } from './OtherWays';
import { payingByCard } from './payForCoins';
import { useBuyPrerequisitesCheck } from './prerequisites';
import { PurchaseChoices } from './PurchaseChoices';
import { QuickAmounts } from './QuickAmounts';
import { useCardChoice } from './useCardChoice';
import { useQuickBuyFiat } from './useQuickBuyFiat';

const beyondLimits = new Set([511002, 511005, 511006]);

const Purchase = () => {
  const { $st: st, $num } = useTranslators();
  const style = useStyle(styles);
  const theme = useTheme();
  const isActive = usePageActive();
  const [coin, setCoin] = useState(useParams('QuickBuyCrypto')?.coin ?? 'USDT');
  const [text, setText] = useState('');
  /** What stood in the field when something was pasted that is no amount. */
  const [textAtRefusal, setTextAtRefusal] = useState<string>();
  const [mode, setMode] = useState<InputMode>('fiat');
  const { fiatList, fiat, setFiat, checkPhone, ...fiats } = useQuickBuyFiat();
  const { cardBuyCryptoMaintainStatus: isClosed } = useCardBuyCryptoMaintainStatus();
  const isAsking = isActive && fiat !== '';
  const price = useCardPrice(coin, fiat, isAsking);
  const limits = useQuery({ ...cardLimits(fiat), enabled: isAsking });
  const isPaying = useBusy(payingByCard);
  const check = useBuyPrerequisitesCheck(checkPhone);
  const forbid = useForbidBuyForKycNotice();
  const showLimits = useAmountLimitNotice();

  const rate = price.data;
  const fee = useCardFee(roughPayment(text, mode, rate), fiat, useCardChoice().feeOf, { isTyped: true });
  const { min, max } = limits.data ?? {};
  const purchase = readPurchase(text, mode, { rate, feeShare: fee.data?.share, min, max });
  const unit = mode === 'fiat' ? fiat : coin;
  const showFiat = (amount: string | undefined) =>
    amount === undefined ? '--' : $num(amount, { precision: fiatPrecision });
  const isRefused = textAtRefusal === text;
  const isBeyond = purchase.verdict === 'tooMuch' || purchase.verdict === 'tooLittle';
  const isWrong = isRefused || isBeyond;

  const inInput = (amount: string | undefined) => ({
    amount: $num(amount, { precision: precisionOf[mode] }),
    currency: unit,
  });
  const tip = () => {
    if (isRefused) return st('withdraw_amount_invalid', { example: $num('12.5') });
    switch (purchase.verdict) {
      case 'empty':
        return st('quick_buy_crypto_input_price_info', {
          amount: showFiat(rate),
          currency: fiat,
          coin,
        });
      case 'tooMuch':
        return st('quick_buy_crypto_input_amount_max_tip', inInput(purchase.payMax));
      case 'tooLittle':
        return st('quick_buy_crypto_input_amount_min_tip', inInput(purchase.payMin));
      case 'payable':
        return mode === 'crypto'
          ? st('quick_buy_crypto_input_pay_amount_about', {
              amount: showFiat(purchase.payAmount),
              currency: fiat,
            })
          : st('quick_buy_crypto_input_amount_about', {
              amount:
                purchase.coinAmount === undefined
                  ? '--'
                  : $num(purchase.coinAmount, { precision: estimatePrecision(purchase.coinAmount) }),
              currency: coin,
            });
    }
  };

  const type = (next: string) => {
    const accepted = acceptAmount(next, mode);
    if (accepted !== undefined) setText(accepted);
    // That a key does nothing is plain to see; that a pasted text vanishes is not.
    setTextAtRefusal(accepted === undefined && next.length > text.length + 1 ? text : undefined);
  };
  const turn = () => {
    const next = mode === 'fiat' ? 'crypto' : 'fiat';
    const same = next === 'fiat' ? purchase.payAmount : purchase.coinAmount;
    setMode(next);
    setText(purchase.verdict === 'empty' ? '' : (same ?? ''));
  };

  const refuse = (error: unknown) => {
    const code = codeOf(error);
    if (code === 511001) forbid(st('quick_buy_crypto_forbid_buy_by_kyc'));
    else if (code === 511012) forbid(st('FIAT_CARD_ORDER_COUNT_LIMIT'));
    else if (beyondLimits.has(code) && limits.data) {
      DataReportTool.report('excess_popup_show');
      showLimits(limits.data);
    } else refusalToast(error);
  };
  const goOn = async () => {
    const { payAmount: amount, coinAmount: targetAmount = '' } = purchase;
    if (!amount || !rate) return;
    ProgressHud.show();
    try {
      if (!(await check(false, () => void goOn()))) return;
      const { success } = await lastValueFrom(cardOrderCheck(amount, fiat, coin));
      if (success) {
        const chosen = { amount, currency: fiat, targetAmount, targetCurrency: coin, rate };
        navigate('QuickBuyCryptoChooseCard', chosen);
      } else toast(st('dual_v2_auto_order_cancel_error_tips_3'));
    } catch (error) {
      refuse(error);
    } finally {
      ProgressHud.dismiss();
    }
  };

  /** What the button says, and whether it can be pressed. */
  const next = (): [title: string, press?: () => void] => {
    if (isClosed) return [st('quick_buy_crypto_closed')];
    if ((price.error && !rate) || (limits.error && !limits.data) || (fiats.hasFailed && !fiat))
      return [
        st('quick_buy_crypto_price_failed'),
        () => {
          if (!fiat) fiats.retry();
          else {
            void price.refetch();
            void limits.refetch();
          }
        },
      ];
    if (!rate || !limits.data) return [st('quick_buy_crypto_price_loading')];
    if (purchase.verdict === 'empty') return [st('quick_buy_crypto_enter_amount')];
    if (isBeyond) return [st('quick_buy_crypto_change_amount')];
    if (!purchase.payAmount)
      return fee.error
        ? [st('quick_buy_crypto_price_failed'), () => void fee.refetch()]
        : [st('quick_buy_crypto_price_loading')];
    return [
      st('quick_buy_crypto_next'),
      () => {
        DataReportTool.report('bank_card_page_click', { click_action: 'next' });
        void goOn();
      },
    ];
  };
  const [title, press] = next();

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
            aria-label={st('quick_buy_crypto_support')}
            onPress={() => navigate('SupportPage')}
            style={style.icon}
          >
            <Headset size={20} color={theme.accent} />
          </TouchableOpacity>
        </View>
      }
      footer={
        <>
          <Keypad text={text} onChange={type} />
          <VButton
            type={VButtonType.primary}
            text={title}
            disabled={!press}
            loading={isPaying}
            onPress={press}
          />
        </>
      }
    >
      <PurchaseChoices
        coin={coin}
        onCoin={(chosen) => {
          if (mode === 'crypto' && chosen !== coin) setText('');
          setCoin(chosen);
        }}
        fiat={fiat}
        fiatList={fiatList}
        onFiat={(chosen) => {
          if (mode === 'fiat' && chosen !== fiat) setText('');
          setFiat(chosen);
        }}
      />
      <View style={style.entry}>
        <View style={style.amount}>
          <TextInput
            aria-label={st('quick_buy_crypto_amount', { currency: unit })}
            value={text}
            onChangeText={type}
            placeholder="0"
            placeholderTextColor={theme.secondarySub}
            // The page has keys of its own.
            showSoftInputOnFocus={false}
            inputMode="none"
            style={[style.digits, text.length > 9 && style.manyDigits, isWrong && style.wrong]}
          />
          <TouchableOpacity
            aria-label={st('quick_buy_crypto_turn', { currency: mode === 'fiat' ? coin : fiat })}
            onPress={turn}
            style={style.turn}
          >
            <Text style={style.unit}>{unit}</Text>
            <ArrowUpDown size={16} color={theme.secondary} />
          </TouchableOpacity>
        </View>
        <Text role={isWrong ? 'alert' : undefined} style={[style.tip, isWrong && style.wrong]}>
          {tip()}
        </Text>
      </View>
      <QuickAmounts
        min={limits.data && Number(limits.data.min ?? 0)}
        onChoose={(amount) => {
          setMode('fiat');
          setText(amount);
        }}
      />
      <Text style={style.tip}>{st('quick_buy_crypto_withdraw_tip')}</Text>
      <View style={style.links}>
        {limits.data && (
          <LinkButton
            text={st('quick_buy_crypto_limits')}
            isQuiet
            onPress={() => limits.data && showLimits(limits.data)}
          />
        )}
        <OtherWays />
      </View>
    </AccountFormPage>
  );
};

/** Buys coins with a bank card: how much, and in which money. */
export default forSignedIn('quick_buy_crypto_title', Purchase);

const styles = createStyles((t) => ({
  icons: { flexDirection: 'row', justifyContent: 'flex-end' },
  icon: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  entry: { flexGrow: 1, justifyContent: 'center', gap: 8, minHeight: 96 },
  amount: { alignItems: 'center' },
  digits: {
    alignSelf: 'stretch',
    minWidth: 0,
    height: 56,
    fontSize: 40,
    fontWeight: '600',
    textAlign: 'center',
    color: t.accent,
    fontVariant: ['tabular-nums'],
    outlineStyle: 'none',
  },
  manyDigits: { fontSize: 28 },
  turn: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 4, paddingHorizontal: 12 },
  unit: { fontSize: 16, lineHeight: 22, fontWeight: '600', color: t.secondary },
  tip: { fontSize: 14, lineHeight: 20, textAlign: 'center', color: t.secondary },
  wrong: { color: t.error },
  links: {
    minHeight: 44,
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'space-between',
    columnGap: 16,
  },
}));

/*
 * Lets the user announce a bank transfer to one payment company, then shows where to send the
 * money and how earlier transfers are doing. The `company` route parameter selects the channel,
 * account details, rate and deposits, so all of them belong together. The typed text is parsed and
 * checked on each render; only a valid amount reaches the hint, the button and `announce`. Rate
 * and deposits are polled while the page is active, whereas the account details are not.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { AccountFormPage } from '@/account/views/AccountFormPage';
import { usePageActive } from '@/base/activity/usePageActive';
import { useExchangeRate } from '@/base/currency/exchangeRate';
import { navigate } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useNum } from '@/base/texts/numbers';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { clearIfUnchanged } from '@/change/clearIfUnchanged';
import { VButton, VButtonType } from '@/component/button/VButton';
import { FormField } from '@/component/form/FormField';
import { LinkButton } from '@/component/form/LinkButton';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { fiatPrecision } from '@/wallet/cardPurchase/purchaseAmount';
import {
  type BankDeposit,
  bankDeposits,
  bankDetails,
  bankRate,
  PaymentCompany,
  toDollarPrice,
  useBankChannel,
} from '@/wallet/fiat/bankTransfers';
import { parseTypedAmount, unclearNumberText } from '@/wallet/withdrawal/amount';
import { announcementLockKey, announceTransfer } from './announceTransfer';
import { BankDetailRows } from './BankDetailRows';
import { forSignedIn } from './forSignedIn';
import { LoadingOrError } from './LoadingOrError';
import { Section } from './Section';

const pollInterval = 10_000;
/**
 * Typed as a `Record` over the status, so a status added to `BankDeposit` fails type checking
 * until it has a text here.
 */
const states: Record<BankDeposit['status'], PlainMessageId> = {
  pending: 'bank_transfer_state_pending',
  processing: 'word_on_its_way',
  success: 'bank_transfer_state_success',
  failed: 'bank_transfer_state_failed',
  unknown: 'home_scan_decryData_unknown',
};

/**
 * The coin amount is approximate until the transfer succeeds, so it has a "≈" and a precision of
 * 2; after success it is shown with a precision of 8. The link to the bank's page appears only for
 * deposits that have a `url`.
 */
const Deposit = ({ deposit }: { deposit: BankDeposit }) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { year_minute } = useDateFormatter();
  const { url, coin } = deposit;
  return (
    <View style={style.deposit}>
      <View style={style.line}>
        <Text style={style.amount}>
          {num(deposit.fiatAmount, { precision: fiatPrecision, pad: true, coin: deposit.fiatCoin })}
        </Text>
        <Text style={style.state}>{st(states[deposit.status])}</Text>
      </View>
      <View style={style.line}>
        <Text style={style.small}>{year_minute(deposit.time)}</Text>
        {/* Failed transfers bring no coins. */}
        {deposit.status !== 'failed' && (
          <Text style={style.small}>
            {deposit.status === 'success'
              ? num(deposit.amount, { precision: 8, coin })
              : `≈ ${num(deposit.amount, { precision: 2, coin })}`}
          </Text>
        )}
      </View>
      {url !== undefined && (
        <LinkButton
          text={st('bank_transfer_open_bank')}
          onPress={() => navigate('webview', { url, title: st('bank_transfer_your_bank') })}
        />
      )}
    </View>
  );
};

const Transfer = () => {
  const st = useStr();
  const num = useNum();
  const isActive = usePageActive();
  const company = useParams('BankTransferDetail')?.company ?? PaymentCompany.AlchemyPay;
  const [text, setText] = useState('');
  const amount = parseTypedAmount(text);
  // Undefined while the channels load, or if the list lacks this company. Limits can't be checked
  // then, so the button stays disabled without a channel.
  const channel = useBankChannel().find((candidate) => candidate.company === company);
  // The fallback only fills labels and the rate until the channel is there. Nothing can be
  // announced in it, as the button needs a channel.
  const fiat = channel?.fiat ?? 'EUR';
  const bank = useQuery(bankDetails(company));
  // A failed poll can leave both `data` and `error` set, which is why the code below tests `data`
  // first and treats an error beside it as outdated data.
  const rate = useQuery({ ...bankRate(company), enabled: isActive, refetchInterval: pollInterval });
  const deposits = useQuery({ ...bankDeposits(company), enabled: isActive, refetchInterval: pollInterval });
  const { rates: marketRates } = useExchangeRate();
  const isBusy = useBusy(announcementLockKey);

  const limitParams = (value: string | undefined) => ({ amount: num(value), currency: fiat });
  // Returns the first problem only, from the most basic to the most specific: unreadable text, too
  // many decimals, then the limits of the channel. An empty field is no error, so the page doesn't
  // open with one. Both limits are inclusive: with a `min` of 50, "49.99" is too little and "50"
  // passes. A missing limit isn't checked.
  const problem = () => {
    if (!text) return undefined;
    if (amount === undefined) return unclearNumberText(st);
    const parsedAmount = new SafeDecimal(amount);
    if (parsedAmount.decimalPlaces() > fiatPrecision)
      return st('withdraw.limit.precision', { precision: fiatPrecision });
    if (!channel) return undefined;
    if (channel.min && parsedAmount.lessThan(channel.min))
      return st('bank_transfer_too_little', limitParams(channel.min));
    if (channel.max && parsedAmount.greaterThan(channel.max))
      return st('bank_transfer_too_much', limitParams(channel.max));
    return undefined;
  };
  const amountError = problem();
  // Having no error isn't enough. An empty field has none, but `Number(undefined)` is NaN and
  // fails the comparison; "0" has none either if the channel sets no `min`. The amount itself
  // stays as parsed, since the number is only used to compare.
  const validAmount = !amountError && Number(amount) > 0 ? amount : undefined;
  const rateText = () => {
    // Price of a US dollar in the currency of the transfer. Some payment companies send the inverse as their
    // rate, so `toDollarPrice` uses the direction that is closer to the market rate.
    const marketRate = marketRates[fiat];
    // Both rates are needed, because the direction of the company's rate can only be told by
    // comparing it with the market rate.
    if (!rate.data || marketRate === undefined) {
      // Until the market rates have loaded, only that of the dollar is known.
      const isLoading = rate.isLoading || Object.keys(marketRates).length < 2;
      // An error of the company's rate wins over loading, so the hint doesn't promise a rate that
      // has already failed. If the market rates have loaded but lack this currency, the hint
      // reports a failure as well.
      return st(isLoading && !rate.error ? 'bank_transfer_rate_loading' : 'bank_transfer_rate_failed');
    }
    // This is the amount of `fiat` for one dollar, so the typed amount is divided by it: at a
    // price of 0.8, 100 gives 100 / 0.8 = 125.
    const dollarPrice = toDollarPrice(rate.data, marketRate);
    const price = num(dollarPrice, { precision: 4, coin: fiat });
    const sentence = validAmount
      ? st('bank_transfer_you_get', {
          amount: num(new SafeDecimal(validAmount).div(dollarPrice), { precision: 2 }),
          price,
        })
      : st('bank_transfer_rate', { price });
    // The last known rate stays visible when a later poll fails, with a note that it is old.
    return rate.error ? `${sentence} ${st('bank_transfer_rate_old')}` : sentence;
  };
  // `text` is the field's content from the render in which the button was pressed, so it can be
  // compared with what the user has typed since. After any other outcome the amount stays in the
  // field for another attempt.
  const announce = async (confirmedAmount: string) => {
    const { status } = await announceTransfer({ company, amount: confirmedAmount, coin: fiat });
    // An unknown outcome may have been a success.
    if (status === 'accepted' || status === 'unknown') setText(clearIfUnchanged(text));
  };

  // The button also waits for `bank.data`, so that nobody announces a transfer without seeing
  // where to send it. Earlier transfers take no space while they load or if there are none, and
  // their retry link only appears if no list was ever loaded.
  return (
    <AccountFormPage
      title={channel?.name ?? st('bank_transfer_title')}
      footer={
        <VButton
          type={VButtonType.primary}
          text={
            validAmount
              ? st('bank_transfer_announce', { amount: num(validAmount, { coin: fiat }) })
              : st('bank_transfer_enter_amount')
          }
          disabled={!validAmount || !bank.data || !channel}
          loading={isBusy}
          onPress={() => validAmount && void announce(validAmount)}
        />
      }
    >
      <Section title={st('bank_transfer_step_amount')}>
        <FormField
          label={st('bank_transfer_amount', { currency: fiat })}
          value={text}
          inputMode="decimal"
          onChange={setText}
          error={amountError}
          hint={rateText()}
        />
      </Section>
      <Section title={st('bank_transfer_step_send')} text={st('bank_transfer_step_send_text')}>
        {bank.data && <BankDetailRows bank={bank.data} />}
        {!bank.data && <LoadingOrError error={bank.error} onRetry={bank.refetch} height={232} />}
      </Section>
      {deposits.data && deposits.data.length > 0 && (
        <Section title={st('bank_transfer_orders')}>
          {deposits.data.map((deposit) => (
            <Deposit key={deposit.id} deposit={deposit} />
          ))}
        </Section>
      )}
      {
        // Without `bank.data`, the section above already shows an error.
        bank.data && !deposits.data && deposits.error !== null && (
          <LinkButton text={st('list_load_failed')} isSubtle onPress={() => void deposits.refetch()} />
        )
      }
    </AccountFormPage>
  );
};

/**
 * Announces a transfer to the payment company; the user then sends the money from their bank. Shows the account details and
 * earlier transfers.
 */
export default forSignedIn('bank_transfer_title', Transfer);

/**
 * Digits of equal width keep amounts and times from shifting when polling changes them. Long
 * amounts push the text beside them to the next line instead of squeezing it.
 */
const styles = createStyles((t) => ({
  deposit: { gap: 4, padding: 16, borderRadius: corner.card, backgroundColor: t.bgSub },
  line: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: 12 },
  amount: { ...font.large, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  state: { ...font.body, color: t.accent },
  small: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
}));

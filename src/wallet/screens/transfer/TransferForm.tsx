import ArrowLeftRight from 'lucide-react-native/icons/arrow-left-right';
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import { useState } from 'react';
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { $st, useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { clearIfUnchanged } from '@/change/clearIfUnchanged';
import { useBusyOrUnanswered } from '@/change/recovery/unanswered';
import { mayHaveSucceeded, reportOutcome } from '@/change/reportOutcome';
import { withoutTopUp } from '@/change/withoutTopUp';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton, VButtonType } from '@/component/button/VButton';
import { useChoice } from '@/component/form/FormScope';
import { DraftScope } from '@/component/form/useFieldDraft';
import { showChoice } from '@/component/sheet/CheckItemSheet';
import { showErrorToast } from '@/component/toast/toast';
import { switchAccountTab } from '@/wallet/balances/accountTab';
import { ownAmountProblem } from '@/wallet/conversion/ownAmount';
import {
  getInitTransferState,
  type TransferAccountType,
  transferCoin,
  transferDedupeKeyOf,
  type TransferFormProps,
  transferLockKey,
} from '@/wallet/transfer/transfer';
import {
  transferableCoins,
  useIsSharedMargin,
  useTransferableAmount,
} from '@/wallet/transfer/transferableAmount';
import { AmountField } from '@/wallet/views/AmountField';
import { BalancesNotice } from '@/wallet/views/BalancesNotice';
import { UnansweredNotice } from '@/wallet/views/UnansweredNotice';
import { localizedFieldText, parseTypedAmount } from '@/wallet/withdrawal/amount';
import { rejectionText } from '@/wallet/withdrawal/walletErrors';
import { useAmountFormatters } from '@/wallet/worth/accountCurrency';

/** BOT_ACCOUNT is the account for bots and spot trading, TRADER_ACCOUNT the one for futures. */
const accountNames = {
  BOT_ACCOUNT: 'transfer_bot_account',
  TRADER_ACCOUNT: 'word_futures',
} as const;

const Account = ({ label, account }: { label: string; account: TransferAccountType }) => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <View style={style.account}>
      <Text style={style.label}>{label}</Text>
      <Text style={style.name}>{st(accountNames[account])}</Text>
    </View>
  );
};

const CoinChoice = ({ coin, onChoose }: { coin: string; onChoose: (coin: string) => void }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  const title = st('deposit_select_coin');
  const items = transferableCoins.map((name) => ({ id: name, title: name }));
  return (
    <TouchableOpacity
      aria-label={`${coin}, ${title}`}
      onPress={() => showChoice({ title, items, chosen: coin, onChoose })}
      style={style.coin}
    >
      <Text style={style.name}>{coin}</Text>
      <ChevronDown size={16} color={accent} />
    </TouchableOpacity>
  );
};

const openBalance = (account: TransferAccountType, coin: string) => () => {
  if (account === 'BOT_ACCOUNT') navigate('SpotCoinOverView', { coin });
  else {
    switchAccountTab('futures');
    navigate('AccountPageV2');
  }
};

interface Props extends TransferFormProps {
  /** The message after the transfer has no link to the balance, as another page waits for the coins. */
  hidesBalanceLink?: boolean;
  /** The form is in a sheet, where notices above the fields don't move them, as the sheet grows upwards. */
  isInSheet?: boolean;
}

/** Transfers coins between the user's accounts. */
export const TransferForm = ({ isInSheet = false, ...props }: Props) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { accent } = useTheme();
  const { balanceText } = useAmountFormatters();
  const [[from, to], setAccounts] = useChoice('accounts', getInitTransferState(props.from));
  const [coin, setCoin] = useChoice('coin', props.coin ?? 'USDT');
  const [typedAmount, setTypedAmount] = useState(localizedFieldText(props.amount ?? ''));
  /** The user wants to transfer the whole balance. */
  const [isAll, setIsAll] = useState(false);
  const isBusy = useBusy(transferLockKey);
  // `undefined` while loading, "NaN" if the server omits it.
  const available = useTransferableAmount(from, coin);
  const isSharedMargin = useIsSharedMargin(from, coin);
  // Empty for a balance of 0, which the account can have after a transfer, or after the user has selected another coin.
  const maxText = Number(available) > 0 ? localizedFieldText(available ?? '') : '';
  // The text in the field. If the user has chosen the whole balance, it follows the balance, except during a transfer: the balance
  // is then already lower than the amount.
  const text = isAll && !isBusy ? maxText : typedAmount;
  const amount = parseTypedAmount(text);
  const transfer = amount === undefined ? undefined : { from, to, coin, amount, isAll };
  const mayBePending = useBusyOrUnanswered(transferLockKey, transfer && transferDedupeKeyOf(transfer));
  // While the same transfer is pending, the balance may already lack its amount. An error about the balance would be wrong then.
  const problem = mayBePending ? undefined : ownAmountProblem(text, { available, coin }, st);

  const enter = (next: string) => {
    // Leaving the field reports the same text again.
    if (next === text) return;
    setIsAll(false);
    setTypedAmount(next);
  };
  const chooseCoin = (next: string) => {
    if (next === coin) return;
    setCoin(next);
    // The amount was entered for the previous coin.
    setIsAll(false);
    setTypedAmount('');
  };
  const send = () => {
    if (!transfer) return;
    // If the whole balance is transferred, the field shows this amount until the transfer has ended.
    setTypedAmount(text);
    void transferCoin(transfer, (outcome) => {
      // If the user transfers the whole balance, it can be less than displayed: open positions may need more margin meanwhile.
      const transferredAmount = (outcome.status === 'accepted' && outcome.reply.amount) || transfer.amount;
      const isPending = outcome.status === 'accepted' && outcome.reply.status === 'PROCESSING';
      const successMessage = {
        title: isPending
          ? $st('word_on_its_way')
          : $st('transfer_done', {
              amount: num(transferredAmount, { of: coin }),
              coin,
              account: $st(accountNames[to]),
            }),
        next: props.hidesBalanceLink ? undefined : { text: $st('transfer_see'), open: openBalance(to, coin) },
      };
      // If too little can be transferred out, the coins may be needed as margin, so the error offers no deposit.
      const result = from === 'TRADER_ACCOUNT' ? withoutTopUp(outcome, $st('transfer_refused_out')) : outcome;
      if (result.status === 'rejected') showErrorToast(result.error, rejectionText(result.error, $st));
      else reportOutcome(successMessage)(result);
      // Clears the form, so that a second tap can't repeat the transfer.
      if (mayHaveSucceeded(outcome)) {
        setIsAll(false);
        setTypedAmount(clearIfUnchanged(text));
      }
      if (outcome.status === 'accepted') props.onTransferred?.();
    });
  };

  // Notices can appear at any time, and must not move the fields.
  const notices = (
    <>
      <UnansweredNotice lockKey={transferLockKey} history="transfer" />
      <BalancesNotice isKnown={available !== undefined} />
    </>
  );
  return (
    <View style={style.form}>
      {isInSheet && notices}
      <View style={style.accounts}>
        <Account label={st('transfer_from')} account={from} />
        {props.isFixed ? (
          <View style={style.reverse} />
        ) : (
          <TouchableOpacity
            aria-label={st('transfer_turn')}
            // There are only two accounts, so a transfer from the other one is the reverse.
            onPress={() => setAccounts(getInitTransferState(to))}
            style={style.reverse}
          >
            <ArrowLeftRight size={20} color={accent} />
          </TouchableOpacity>
        )}
        <Account label={st('transfer_to')} account={to} />
      </View>
      <DraftScope value={coin}>
        <AmountField
          label={st('withdraw_amount')}
          value={text}
          onChange={enter}
          coin={props.isFixed ? coin : <CoinChoice coin={coin} onChoose={chooseCoin} />}
          maxAmount={available}
          onAll={() => setIsAll(true)}
          problem={problem}
          hint={st('transfer_available', {
            // The second `coin` is displayed after the amount.
            amount: balanceText(available, coin, coin),
          })}
        />
      </DraftScope>
      {isSharedMargin && <Text style={style.label}>{st('transfer_out_positions')}</Text>}
      <VButton
        type={VButtonType.primary}
        text={
          amount === undefined || problem
            ? st('transfer_button')
            : st('transfer_button_amount', { amount: num(amount, { of: coin }), coin })
        }
        loading={isBusy}
        disabled={amount === undefined || available === undefined || problem !== undefined}
        onPress={send}
      />
      {!isInSheet && notices}
    </View>
  );
};

const styles = createStyles((t) => ({
  form: { gap: 16 },
  accounts: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingVertical: 8,
    paddingHorizontal: 12,
    borderRadius: corner.card,
    backgroundColor: t.fill,
  },
  account: { flex: 1, gap: 2 },
  label: { ...font.label, color: t.secondary },
  name: { ...font.body, fontWeight: '600', color: t.accent },
  reverse: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  coin: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 4, paddingHorizontal: 8 },
}));

import ArrowDownUp from 'lucide-react-native/icons/arrow-down-up';
import { memo, type ReactNode } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { useActionForm } from '@/card/form/useActionForm';
import {
  type BoardBalance,
  type BoardTransfer,
  cardDecimals,
  leavesTooLittle,
  maxTransferOf,
  toBoardTransfer,
} from '@/card/money/transferBoard';
import { arbitrageProduct } from '@/card/money/transferSources';
import { spotSourceId } from '@/card/terms';
import { useBusy } from '@/change/busy';
import { useBusyOrUnanswered } from '@/change/recovery/unanswered';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton, VButtonType } from '@/component/button/VButton';
import { MissingDataNotice } from '@/component/form/MissingDataNotice';
import { readNumber } from '@/component/form/number/parseNumberInput';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { useQuery } from '@/network/query/useQuery';
import { ownAmountProblem } from '@/wallet/conversion/ownAmount';
import { AmountField } from '@/wallet/views/AmountField';
import { amountText, parseTypedAmount } from '@/wallet/withdrawal/amount';
import { useAmountFormatters } from '@/wallet/worth/accountCurrency';
import { AccountChoice } from './AccountChoice';
import { CardForm } from './CardForm';
import { EarlyWithdrawalFee } from './EarlyWithdrawalFee';
import { useTransferAccounts } from './useTransferAccounts';

interface Props {
  card: BoardBalance;
  /** Accounts from which money can be transferred to the card: the spot account and earn products. */
  sources: readonly BoardBalance[];
  /** Initial direction. "IN" is a transfer to the card. */
  direction?: BoardTransfer['direction'];
  /** The user can't change the direction. */
  isOneWay?: boolean;
  /** Lock key of transfers with this card. */
  lockKey: string;
  /** Returns the data that is sent, which identifies a retry. */
  choiceOf: (transfer: BoardTransfer) => unknown;
  onTransfer?: (transfer: BoardTransfer) => unknown;
  /** Shown above the form. */
  children?: ReactNode;
}

/**
 * Form for a transfer between a payment card and another account of the user, with accounts, direction and amount. Money for the
 * card can also come from an earn product, which charges a fee for the early withdrawal.
 */
export const TransferBoardView = memo((props: Props) => {
  const {
    card,
    sources,
    direction = 'IN',
    isOneWay = false,
    lockKey,
    choiceOf,
    onTransfer,
    children,
  } = props;
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  const { balanceText } = useAmountFormatters();
  const { isToCard, source, payingAccount, receiver, isSourceOffered, selectSource, turnAround } =
    useTransferAccounts({ card, sources, direction, isOneWay });
  const { coin, free, frozen } = payingAccount;
  const available = Number.isNaN(Number(free))
    ? undefined
    : NumberCommonUtils.effectiveDecimal(free, cardDecimals);
  const isFromEarn = isToCard && source.key !== spotSourceId;
  const { data: product, refetch } = useQuery({ ...arbitrageProduct(source.key), enabled: isFromEarn });
  const minRemainder = isFromEarn ? product?.min_amount : undefined;

  const transferOf = (quantity: string) => {
    const amount = parseTypedAmount(quantity);
    return amount === undefined
      ? undefined
      : toBoardTransfer(sources, { payer: payingAccount, to: receiver.name, amount });
  };
  const form = useActionForm({
    initialValues: { quantity: '' },
    onFinished: ({ quantity }) => {
      const transfer = transferOf(quantity);
      return transfer && onTransfer?.(transfer);
    },
  });
  const { quantity } = form.values;
  const amount = parseTypedAmount(quantity);
  const isBusy = useBusy(lockKey) || form.isPending;
  const transfer = transferOf(quantity);
  // After a lost response, the same transfer may already have reduced the balance, which then doesn't limit the amount.
  const isRetryPossible = useBusyOrUnanswered(lockKey, transfer && choiceOf(transfer));
  // The fee for the early withdrawal depends on the product, which must be loaded first. For a retry, the user has already seen it.
  const isFeeUnknown = isFromEarn && !product && !isRetryPossible;
  /** Error text for the amount. */
  const problemOf = () => {
    const amountProblem = ownAmountProblem(quantity, { available, coin }, st);
    if (amountProblem !== undefined) return amountProblem;
    const isRemainderTooLow = amount !== undefined && leavesTooLittle(amount, free, minRemainder);
    return isRemainderTooLow ? st('earn_redeem_below_least') : undefined;
  };
  const problem = isBusy || isRetryPossible ? undefined : problemOf();
  const canSubmit = () => {
    if (amount === undefined || problem !== undefined || isFeeUnknown) return false;
    // For earn products, the server checks the amount. The selected one may have been removed since.
    if (isFromEarn) return isSourceOffered;
    // Without a balance, the form can't check the amount.
    return available !== undefined;
  };

  const accountRows = [
    {
      label: st('card_move_from'),
      account: payingAccount,
      isCard: !isToCard,
      choices: isToCard ? sources : undefined,
    },
    { label: st('card_move_to'), account: receiver, isCard: isToCard },
  ];
  return (
    <CardForm
      footer={
        <VButton
          type={VButtonType.primary}
          block
          text={
            amount === undefined || problem
              ? st('card_move_button')
              : st('card_move_button_amount', { amount: `${amountText(amount)} ${coin}` })
          }
          loading={isBusy}
          disabled={!canSubmit()}
          onPress={() => void form.submit()}
        />
      }
    >
      {children}
      <View style={style.board}>
        <View style={style.accounts}>
          {accountRows.map((accountRow, index) => (
            <View key={accountRow.label} style={index > 0 && style.second}>
              <AccountChoice {...accountRow} onChoose={selectSource} />
            </View>
          ))}
        </View>
        {!isOneWay && (
          <TouchableOpacity
            aria-label={st('card_move_turn')}
            hitSlop={8}
            onPress={turnAround}
            style={style.turn}
          >
            <ArrowDownUp size={16} color={accent} />
          </TouchableOpacity>
        )}
      </View>
      <View style={style.amount}>
        <AmountField
          label={st('card_amount')}
          value={quantity}
          onChange={(text) =>
            form.setValues({
              quantity: readNumber(text, { precision: cardDecimals, previousText: quantity }).text,
            })
          }
          coin={coin}
          maxAmount={available && maxTransferOf(free, minRemainder)}
          problem={problem}
        />
        <View style={style.available}>
          <Text style={style.name}>{st('word_available')}</Text>
          <View style={style.figures}>
            <Text style={style.free}>{balanceText(free, coin, coin)}</Text>
            {Number(frozen) > 0 && (
              <Text style={style.frozen}>
                {st('card_move_held', { amount: balanceText(frozen, coin, coin) })}
              </Text>
            )}
          </View>
        </View>
        {isFromEarn && amount !== undefined && (
          <EarlyWithdrawalFee productId={source.key} amount={amount} coin={coin} />
        )}
        {isFeeUnknown && (
          <MissingDataNotice text={st('error_code_FIGURE_UNKNOWN')} onRetry={() => void refetch()} />
        )}
      </View>
    </CardForm>
  );
});

TransferBoardView.displayName = 'TransferBoardView';

const styles = createStyles((t) => ({
  board: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 12,
    borderWidth: 0.5,
    borderRadius: 10,
    borderColor: t.secondarySub,
  },
  accounts: { flex: 1, minWidth: 0 },
  second: { borderTopWidth: 0.5, borderColor: t.frame },
  turn: {
    width: 30,
    height: 30,
    borderRadius: 15,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.fill,
  },
  amount: { gap: 8 },
  available: { flexDirection: 'row', justifyContent: 'space-between', gap: 16 },
  name: { ...font.body, color: t.secondary },
  figures: { flexShrink: 1, alignItems: 'flex-end' },
  free: { ...font.body, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  frozen: {
    ...font.label,
    color: t.accentSub,
    textAlign: 'right',
    fontVariant: ['tabular-nums'],
  },
}));

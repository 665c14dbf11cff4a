import { type Observable, of } from 'rxjs';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import { FormError } from '@/component/form/FormError';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { changeLoan } from '@/earn/lending/changeLoan';
import type { LoanOperation } from '@/earn/lending/loanState';
import type { SLendOrder } from '@/earn/lending/StructuredLendApi';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { useTransferableAmount } from '@/wallet/transfer/transferableAmount';
import { useLoanTexts } from './loanTexts';

interface Props {
  order: SLendOrder;
  operation: LoanOperation;
  onConfirm: () => void;
  onCancel: () => void;
}

/** Confirms what is paid from the balance, and which part of the collateral is returned. */
const SLendCloseConfirm = ({ order, operation, onConfirm, onCancel }: Props) => {
  const { st, exactAmount, nameOf } = useLoanTexts();
  const { loan_coin, repay_amount, return_coin, return_amount } = order;
  // The spot account, despite the name.
  const available = useTransferableAmount('BOT_ACCOUNT', loan_coin ?? '');
  // The coin of the collateral. `return_coin` is another one if the collateral was sold to repay the loan.
  const coin = nameOf(order.coin);
  const returnedText = exactAmount(return_amount, return_coin);
  const cancel = { text: st('button_cancel'), onPress: onCancel };
  if (operation === 'collect')
    return (
      <SheetFrame
        title={st('structured_lend_collect_title', { coin })}
        actions={[
          cancel,
          { text: st('structured_lend_collect', { amount: returnedText }), onPress: onConfirm },
        ]}
      >
        <ParamsList data={[{ title: st('structured_lend_arrives'), value: returnedText }]} />
      </SheetFrame>
    );
  // NaN while the balance is loading. The user can confirm nevertheless, as the server checks the balance.
  const missingAmount = new SafeDecimal(repay_amount).minus(orNaN(available));
  const isBalanceTooLow = missingAmount.greaterThan(0);
  const isRepaymentUnknown = Number.isNaN(Number(repay_amount));
  const dueText = exactAmount(repay_amount, loan_coin, 'up');
  return (
    <SheetFrame
      title={st('structured_lend_close_title', { coin })}
      actions={[
        cancel,
        {
          text: st('structured_lend_pay_amount', { amount: dueText }),
          onPress: onConfirm,
          disabled: isBalanceTooLow || isRepaymentUnknown,
        },
      ]}
    >
      <ParamsList
        data={[
          { title: st('structured_lend_leaves'), value: dueText },
          { title: st('word_available'), value: exactAmount(available, loan_coin) },
          { title: st('structured_lend_returns'), value: returnedText },
        ]}
      />
      {isRepaymentUnknown && <FormError text={st('error_code_FIGURE_UNKNOWN')} />}
      {isBalanceTooLow && (
        <FormError
          text={st('structured_lend_too_little', {
            amount: exactAmount(missingAmount.toFixed(), loan_coin, 'up'),
          })}
        />
      )}
    </SheetFrame>
  );
};

const confirmWith =
  (operation: LoanOperation) =>
  (order: SLendOrder): Observable<boolean> =>
    // If nothing is returned, there is no amount to confirm.
    operation === 'collect' && Number(order.return_amount) === 0
      ? of(true)
      : showQuestion<boolean>(
          presentInSheet(),
          ({ answerWith, close }) => (
            <SLendCloseConfirm
              order={order}
              operation={operation}
              onConfirm={answerWith(true)}
              onCancel={close}
            />
          ),
          { answerIfClosed: false },
        );

/** Repays a loan or collects its collateral, after the user has confirmed the current amounts. */
export const startLoanChange = ({ order_id }: SLendOrder, operation: LoanOperation) =>
  void changeLoan(order_id, operation, confirmWith(operation));

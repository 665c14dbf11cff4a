/*
 * Turns the figures that the withdrawal form has already worked out into rows of a list, without
 * calculating anything itself. Balances are formatted by `coinName` and display name, fee and
 * received amount by display name only.
 */
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { ParamsList } from '@/component/row/ParamsList';
import type { ChainCoin } from '@/wallet/coins/chainCoin';
import { useAmountFormatters } from '@/wallet/worth/accountCurrency';
import type { WithdrawForm } from './useWithdrawForm';

interface Props {
  coin: ChainCoin;
  form: WithdrawForm;
}

/** Amounts below the fields of a withdrawal: the available balance, the fee, and what the receiver gets. */
export const WithdrawalAmounts = ({ coin, form }: Props) => {
  const st = useStr();
  const num = useNum();
  const { balanceText } = useAmountFormatters();
  const { available, heldBack, heldDays, fee, received } = form;
  const name = coin.display_name;
  // `undefined` leaves out the row, while a held amount of 0 would still show it.
  const heldBackRow = heldBack !== undefined && {
    title: st('deposit_held'),
    value: balanceText(heldBack, coin.coinName, name),
    explanation: st('tplusn_limit_amount_tips', { days: heldDays }),
  };
  // A fee of 0 is printed as an amount, and only an unknown one becomes "--".
  return (
    <ParamsList
      data={[
        { title: st('word_available'), value: balanceText(available, coin.coinName, name) },
        ...(heldBackRow ? [heldBackRow] : []),
        { title: st('withdraw_fee'), value: fee === undefined ? '--' : num(fee, { coin: name }) },
        {
          title: st('withdraw_received'),
          value: received === undefined ? '--' : num(received, { coin: name }),
        },
      ]}
    />
  );
};

/*
 * Fills the shared `WithdrawalConfirmation` for a transfer to another user, with a profile block
 * as the receiver. It keeps no state: account and amount come in as props, and the user's decision
 * leaves through `onOk` or `onCancel`. The list of details is empty, as the profile block already
 * tells who gets the coins.
 */
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { RoundImageView } from '@/component/picture/RoundImageView';
import { WithdrawalConfirmation } from './WithdrawalConfirmation';

interface Props {
  /**
   * The UID identifies the receiver, so it is shown in full, while a long `name` is cut to one
   * line.
   */
  account: { avatar: string; uid: string; name: string };
  /** `id` is the name in the balances, `name` the displayed one. */
  coin: { id: string; name: string; amount: string };
  onOk: () => void;
  onCancel: () => void;
}

/** Confirmation of an internal transfer, with the receiver's profile. Warns that users choose their names themselves. */
export const InnerWithdrawReconfirm = ({ account, coin, onOk, onCancel }: Props) => {
  const st = useStr();
  // The button text formats the amount with `of`, which leaves out the coin's name. The text gets
  // the name separately as `coin`, so with `num(…, { coin })` it would appear twice.
  const num = useNum();
  const style = useStyle(styles);
  return (
    <WithdrawalConfirmation
      title={st('withdraw_internal_title')}
      receiver={
        <View style={style.receiver}>
          <RoundImageView size={56} source={account.avatar} />
          <Text style={style.uid}>{`${st('withdraw_confirm_uid')} ${account.uid}`}</Text>
          <Text numberOfLines={1} style={style.name}>
            {account.name}
          </Text>
          <Text style={style.note}>{st('withdraw_name_is_own')}</Text>
        </View>
      }
      coin={coin}
      amount={coin.amount}
      details={[]}
      note={st('withdraw_confirm_text')}
      confirmText={st('withdraw_submit_internal', {
        amount: num(coin.amount, { of: coin.name }),
        coin: coin.name,
      })}
      onOk={onOk}
      onCancel={onCancel}
    />
  );
};

const styles = createStyles((t) => ({
  receiver: { alignItems: 'center', gap: 8 },
  uid: { ...font.large, fontWeight: '600', color: t.accent, textAlign: 'center' },
  name: { ...font.body, color: t.secondary, textAlign: 'center' },
  note: { ...font.label, color: t.secondary, textAlign: 'center' },
}));

/*
 * Sums up a finished packet request in a sheet and lets the user confirm or cancel it. Everything
 * shown comes from `request` and `value`, except the owner of the invitation code, who is looked
 * up here. Nothing is sent from this component: the buttons only call `onOk` or `onCancel`, and
 * the caller acts on them.
 */
import { Text } from 'react-native';
import { useExchangeRate } from '@/base/currency/exchangeRate';
import { formatValue } from '@/base/currency/shownValue';
import { useNum } from '@/base/texts/numbers';
import { useLocale, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { ErrorText } from '@/component/text/ErrorText';
import { useFetchCodeOwnerInfo } from '@/rewards/redPackets/invitationCode';
import { getDaysFromMilliseconds, packetKinds } from '@/rewards/redPackets/packetForm';
import type { PacketRequest } from '@/rewards/redPackets/sendPacket';
import { CodeOwner } from './CodeOwner';

interface Props {
  request: PacketRequest;
  /** Value of the coins in USD. Undefined if the coin has no price. */
  value?: number;
  onOk: () => void;
  /**
   * Called by the cancel button and also when the sheet is closed, so dismissing it counts as a
   * refusal.
   */
  onCancel: () => void;
}

/**
 * Asks the user to confirm a red packet before it is sent: a gift of coins, shared by all who open its link. The sender can add the
 * invitation code of any user, so the name of its owner is shown.
 */
export const ReConfirm = ({ request, value, onOk, onCancel }: Props) => {
  const st = useStr();
  const num = useNum();
  const locale = useLocale();
  const style = useStyle(styles);
  const rate = useExchangeRate();
  // The lookup has three effects: a found owner is shown below the list, an invalid code shows
  // `codeError`, and it also disables the confirm button. Only `isCodeInvalid` blocks confirming,
  // so an owner who isn't known yet doesn't.
  const { info: owner, problem: codeError, isCodeInvalid } = useFetchCodeOwnerInfo(request.invitation_code);
  const { coin, total_amount, total_count, gift_box_type, expiration_period, wishing } = request;
  const days = getDaysFromMilliseconds(expiration_period);
  // `value` is compared with undefined, so a value of 0 is still formatted, and only a missing
  // price gives '--'. The "≈" marks the converted value as an estimate, unlike the coin amount
  // above it. `omitEmpty` matters for the message and the invitation code, which the form lets the
  // sender leave blank. The code is the last row, so that its owner or error follows directly
  // below.
  return (
    <SheetFrame
      title={st('red_packet_confirm_title')}
      onClose={onCancel}
      actions={[
        { text: st('button_cancel'), onPress: onCancel },
        { text: st('red_packet_confirm_button'), onPress: onOk, disabled: isCodeInvalid },
      ]}
    >
      <Text style={style.amount}>{num(total_amount, { coin })}</Text>
      <Text style={style.value}>{value === undefined ? '--' : `≈ ${formatValue(value, rate, locale)}`}</Text>
      <ParamsList
        omitEmpty
        data={[
          { title: st('red_packet_count'), value: num(total_count) },
          { title: st('red_packet_kind'), value: st(packetKinds[gift_box_type].title) },
          { title: st('red_packet_wishing'), value: wishing },
          { title: st('red_packet_period'), value: st('red_packet_days', { days }) },
          { title: st('red_packet_invitation_code'), value: request.invitation_code },
        ]}
      />
      {owner && <CodeOwner owner={owner} style={style.owner} />}
      {isCodeInvalid && <ErrorText style={style.wrong}>{codeError}</ErrorText>}
      <Text style={style.tip}>{st('red_packet_own_tip')}</Text>
    </SheetFrame>
  );
};

/**
 * `owner` and `wrong` are both moved to the far side of the sheet, which sets them apart from the
 * centred amounts and the tip.
 */
const styles = createStyles((t) => ({
  amount: {
    ...font.figure,
    fontWeight: '600',
    textAlign: 'center',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
  value: {
    paddingTop: 4,
    paddingBottom: 16,
    ...font.body,
    textAlign: 'center',
    color: t.secondary,
    fontVariant: ['tabular-nums'],
  },
  owner: { justifyContent: 'flex-end' },
  wrong: { ...font.label, textAlign: 'right', color: t.error },
  tip: { paddingTop: 12, ...font.label, color: t.secondary },
}));

import { navigate } from '@/base/route/navigation';
import { $st } from '@/base/texts/translate';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { AlertOb } from '@/component/alert/AlertOb';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import { toast } from '@/component/toast/toast';
import { queries } from '@/network/query/queries';
import { report } from '@/network/report/analytics';
import { RedPacketParseError as showPacketError } from '@/rewards/redPackets/packetErrors';
import { getDaysFromMilliseconds, PeriodRange } from '@/rewards/redPackets/packetForm';
import { packetsKey } from '@/rewards/redPackets/packets';
import { findPacket, type PacketRequest, sendPacket } from '@/rewards/redPackets/sendPacket';
import { RefreshBalancesFull } from '@/wallet/balances/fullBalance';
import { ReConfirm } from './ReConfirm';

/** One packet is sent at a time. */
export const packetLockKey = 'redPacket/send';

/** Called when the user has confirmed, before the packet is sent. */
const reportPacketOptions = (request: PacketRequest) => {
  const days = getDaysFromMilliseconds(request.expiration_period);
  // The form starts with the minimum.
  if (days > PeriodRange.min) report('red_package_custom_exp_date', { days });
  else report('red_package_default_exp_date');
  report('app_gift_create_ok', {
    all_amount: request.total_amount,
    coin: request.coin,
    gifts_amount: request.total_count,
    method: request.gift_box_type,
  });
};

interface PacketContext {
  /** Value of the packet in USD, shown in the confirmation. */
  value?: number;
}

export const openSentPackets = () => navigate('RedPacketRecords', { kind: 'send' });

const showUnknownOutcome = () =>
  AlertOb({
    title: $st('red_packet_unknown_title'),
    content: $st('red_packet_unknown_text'),
    cancelText: $st('common_close'),
    okText: $st('red_packet_records'),
  }).subscribe((isConfirmed) => isConfirmed && openSentPackets());

/** Requests with the same key count as repetitions. The other fields aren't compared: a new form starts with their defaults. */
export const packetDedupeKeyOf = ({ coin, total_amount, total_count, gift_box_type }: PacketRequest) => [
  coin,
  total_amount,
  total_count,
  gift_box_type,
];

/** Confirms, verifies and sends a packet, and opens the page with its link. */
export const submitPacket = (request: PacketRequest, { value }: PacketContext) => {
  const reportPacketOutcome = (outcome: ChangeOutcome<string>) => {
    if (outcome.status === 'stopped') return;
    RefreshBalancesFull();
    void queries.refresh(packetsKey);
    if (outcome.status === 'accepted') {
      // Nothing was sent now: an earlier request for the same packet has succeeded, but its response was lost.
      if (outcome.isEarlier) toast($st('change_earlier'), 6000);
      navigate('RedPacketCreateResult', { redPacketToken: outcome.reply });
    } else if (outcome.status === 'rejected')
      showPacketError($st, outcome.error, { invitationCode: request.invitation_code });
    else showUnknownOutcome();
  };
  return change<PacketRequest, string>({
    lockKey: packetLockKey,
    kind: 'rewards.sendPacket',
    choice: request,
    precondition: noPrecondition('sends the typed amount'),
    dedupeBy: packetDedupeKeyOf,
    steps: async (choice, { askUser, send }) => {
      await askUser(
        showQuestion<true>(presentInSheet(), ({ answerWith, close }) => (
          <ReConfirm request={choice} value={value} onOk={answerWith(true)} onCancel={close} />
        )),
      );
      reportPacketOptions(choice);
      return send(
        (id) => sendPacket(choice, id),
        (sentRequest) => findPacket(choice, sentRequest),
        { createsRecord: true, startsWithVerification: true },
      );
    },
    onOutcome: reportPacketOutcome,
  });
};

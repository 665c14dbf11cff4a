import X from 'lucide-react-native/icons/x';
import { type ReactNode, useState } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { GotoSignInOrSignUpPage } from '@/account/state/signNavigation';
import { navigate } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { useTheme } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { isolatedName } from '@/community/people/isolatedName';
import { UserAvatar } from '@/community/views/UserAvatar';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { errorReason } from '@/component/loading/errorReason';
import { LoadingRing } from '@/component/loading/LoadingRing';
import { CenterDialog } from '@/component/overlay/CenterDialog';
import { useDialogTitleId } from '@/component/overlay/dialogTitle';
import { useQuery } from '@/network/query/useQuery';
import {
  type OpenedPacket,
  openPacket,
  packetOpenLockKey,
  type PacketState,
  packetStateOf,
} from '@/rewards/redPackets/openPacket';
import { isUnknownPacket, RedPacketParseError } from '@/rewards/redPackets/packetErrors';
import { packetDetail, type RedPacket } from '@/rewards/redPackets/packets';
import { amountFontSize } from '@/rewards/screens/redPackets/components/amountFontSize';
import { Envelope } from '@/rewards/screens/redPackets/components/Envelope';
import { packetColors } from '@/rewards/screens/redPackets/components/packetColors';
import { usePacketMessage } from '@/rewards/screens/redPackets/components/usePacketMessage';
import { chooseProduct } from '@/rewards/screens/redPackets/detail/chooseProduct';

interface SenderProps {
  packet: RedPacket;
  /** Set if the sender's name is the title of the dialog. */
  titleId?: string;
}

const Sender = ({ packet, titleId }: SenderProps) => {
  const st = useStr();
  const name = isolatedName(packet.senderName) || st('red_packet_somebody');
  return (
    <>
      <UserAvatar person={{ avatar: packet.senderAvatar, isExpert: false }} size={56} />
      <Text id={titleId} style={titleId ? styles.title : styles.from}>
        {st(packet.isOwn ? 'red_packet_yours' : 'red_packet_from', { name })}
      </Text>
    </>
  );
};

const ReceivedAmount = ({ packet: { ownAmount, coin } }: { packet: RedPacket }) => {
  const st = useStr();
  const num = useNum();
  const amount = num(ownAmount, { of: coin });
  return (
    <View style={styles.letter}>
      <Text style={styles.receivedLabel}>{st('red_packet_you_got')}</Text>
      <Text style={[styles.amount, amountFontSize(amount, 36)]}>{amount}</Text>
      <Text style={styles.coin}>{coin}</Text>
    </View>
  );
};

interface PacketAction {
  text: PlainMessageId;
  open: () => void;
}

interface StateContent {
  /** Replaces the sender's message. */
  title?: PlainMessageId;
  note?: PlainMessageId;
  mainAction: (packet: RedPacket) => PacketAction;
  secondaryAction?: (packet: RedPacket) => PacketAction;
}

const seeDetail = ({ token }: RedPacket) => navigate('RedPacketDetail', { redPacketToken: token });
const offerOwnPacket = () =>
  ({ text: 'red_packet_send_own', open: () => navigate('RedPacketCreation') }) as const;

/** Texts and buttons of packets that can't be opened. */
const stateContents: Record<Exclude<PacketState, 'closed'>, StateContent> = {
  // The user has already received a share.
  taken: {
    note: 'red_packet_in_account',
    mainAction: (packet) => ({ text: 'red_packet_use', open: () => chooseProduct(packet) }),
    secondaryAction: (packet) => ({ text: 'red_packet_see_all', open: () => seeDetail(packet) }),
  },
  own: {
    mainAction: (packet) => ({ text: 'red_packet_own_see', open: () => seeDetail(packet) }),
  },
  // No share is left.
  finished: { title: 'red_packet_finished', mainAction: offerOwnPacket },
  // The packet has expired.
  returned: { title: 'red_packet_returned', mainAction: offerOwnPacket },
};

interface ContentProps extends OpenedPacket {
  onClose: () => void;
  onOpen: () => void;
}

const Content = ({ packet, result, onClose, onOpen }: ContentProps) => {
  const st = useStr();
  const titleId = useDialogTitleId();
  const isGuest = !useAccountInfoUserId();
  const isBusy = useBusy(packetOpenLockKey(packet.token));
  const message = usePacketMessage(packet);
  const packetState = packetStateOf({ packet, result });
  const closeAnd = (open: () => void) => () => {
    onClose();
    open();
  };
  // The user can open the packet by a tap on the seal.
  if (packetState === 'closed')
    return (
      <Envelope
        seal={
          <TouchableOpacity
            aria-label={st('red_packet_open')}
            aria-busy={isBusy}
            disabled={isBusy}
            onPress={onOpen}
            style={styles.seal}
          >
            {isBusy ? (
              <LoadingRing size={20} color={packetColors.ink} />
            ) : (
              <Text maxFontSizeMultiplier={1.2} style={styles.sealText}>
                {st('red_packet_open')}
              </Text>
            )}
          </TouchableOpacity>
        }
        footer={
          <View style={styles.foot}>
            {packet.coin !== '' && (
              <Text style={styles.note}>{st('red_packet_open_note', { coin: packet.coin })}</Text>
            )}
            {isGuest && <Text style={styles.note}>{st('red_packet_open_guest')}</Text>}
          </View>
        }
      >
        <View style={[styles.flapContent, styles.aboveSeal]}>
          <Sender packet={packet} titleId={titleId} />
          <Text style={styles.message}>{message}</Text>
        </View>
      </Envelope>
    );

  const { title, note, mainAction, secondaryAction } = stateContents[packetState];
  const action = mainAction(packet);
  const lowerAction = secondaryAction?.(packet);
  return (
    <Envelope
      footer={
        <View style={styles.foot}>
          {note && <Text style={styles.note}>{st(note)}</Text>}
          <TouchableOpacity onPress={closeAnd(action.open)} style={styles.mainAction}>
            <Text style={styles.mainText}>{st(action.text)}</Text>
          </TouchableOpacity>
          {lowerAction && (
            <TouchableOpacity onPress={closeAnd(lowerAction.open)} style={styles.secondaryAction}>
              <Text style={styles.moreText}>{st(lowerAction.text)}</Text>
            </TouchableOpacity>
          )}
        </View>
      }
    >
      <View style={styles.flapContent}>
        <Sender packet={packet} titleId={title ? undefined : titleId} />
        {title ? (
          <Text id={titleId} style={styles.title}>
            {st(title)}
          </Text>
        ) : (
          <Text style={styles.message}>{message}</Text>
        )}
        {packetState === 'taken' && <ReceivedAmount packet={packet} />}
      </View>
    </Envelope>
  );
};

interface EmptyEnvelopeProps {
  children: ReactNode;
  retry?: () => unknown;
}

/** An envelope without a packet: while loading, and for errors. */
const EmptyEnvelope = ({ children, retry }: EmptyEnvelopeProps) => {
  const st = useStr();
  return (
    <Envelope
      footer={
        <View style={styles.foot}>
          {retry && (
            <TouchableOpacity onPress={() => void retry()} style={styles.mainAction}>
              <Text style={styles.mainText}>{st('common_try_again')}</Text>
            </TouchableOpacity>
          )}
        </View>
      }
    >
      <View style={[styles.flapContent, styles.blank]}>{children}</View>
    </Envelope>
  );
};

interface Props {
  redPacketToken: string;
  onClose: () => void;
}

/** Dialog that shows a packet. The user receives a share only after a tap on the seal. */
export const RedPacketOpen = ({ redPacketToken, onClose }: Props) => {
  const st = useStr();
  const theme = useTheme();
  const isGuest = !useAccountInfoUserId();
  const { data: packet, error, refetch } = useQuery(packetDetail(redPacketToken));
  const [openedPacket, setOpenedPacket] = useState<OpenedPacket>();
  const [isOutcomeUnknown, setOutcomeUnknown] = useState(false);
  const displayedPacket = openedPacket ?? (packet && { packet });

  // Returns to this packet after the user has signed in or up.
  const signUp = () =>
    GotoSignInOrSignUpPage(undefined, {
      signSuccessCallback: () => navigate('RedPacket', { gift_box_token: redPacketToken }),
    });
  const open = () =>
    void openPacket(redPacketToken, (outcome) => {
      setOutcomeUnknown(outcome.status === 'unknown');
      if (outcome.status === 'accepted') setOpenedPacket(outcome.reply);
      // Shows the reason in a dialog.
      if (outcome.status === 'rejected') RedPacketParseError(st, outcome.error);
    });
  // The reloaded packet shows whether the user has received a share.
  const retryLoading = () => {
    setOutcomeUnknown(false);
    return refetch();
  };

  const content = () => {
    if (isOutcomeUnknown)
      return (
        <EmptyEnvelope retry={retryLoading}>
          <Text style={styles.problem}>{st('red_packet_open_unknown')}</Text>
        </EmptyEnvelope>
      );
    if (displayedPacket)
      return <Content {...displayedPacket} onClose={onClose} onOpen={isGuest ? signUp : open} />;
    if (!error)
      return (
        <EmptyEnvelope>
          <ActivityIndicator aria-label={st('common_loading')} color={packetColors.white} />
        </EmptyEnvelope>
      );
    if (isUnknownPacket(error))
      return (
        <EmptyEnvelope>
          <Text style={styles.problem}>{st('red_packet_error_none')}</Text>
        </EmptyEnvelope>
      );
    const reason = errorReason(error, st);
    return (
      <EmptyEnvelope retry={refetch}>
        <Text style={styles.problem}>{st('list_load_failed_empty')}</Text>
        {Boolean(reason) && <Text style={styles.reason}>{reason}</Text>}
      </EmptyEnvelope>
    );
  };

  return (
    <CenterDialog theme={theme} onCancel={onClose} style={styles.dialog}>
      {content()}
      <TouchableOpacity aria-label={st('common_close')} onPress={onClose} style={styles.close}>
        <X size={24} color={packetColors.white} />
      </TouchableOpacity>
    </CenterDialog>
  );
};

const styles = StyleSheet.create({
  dialog: { maxWidth: 320, borderWidth: 0, backgroundColor: packetColors.fold },
  close: {
    position: 'absolute',
    top: 0,
    end: 0,
    width: 48,
    height: 48,
    alignItems: 'center',
    justifyContent: 'center',
  },
  flapContent: {
    width: '100%',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 24,
    paddingTop: 48,
    paddingBottom: 24,
  },
  aboveSeal: { minHeight: 272, paddingBottom: 72 },
  blank: { minHeight: 240, justifyContent: 'center' },
  from: { ...font.body, textAlign: 'center', color: packetColors.white },
  message: { ...font.large, textAlign: 'center', color: packetColors.white },
  title: { ...font.title, fontWeight: '600', textAlign: 'center', color: packetColors.white },
  reason: { ...font.label, textAlign: 'center', color: packetColors.white },
  problem: { ...font.large, textAlign: 'center', color: packetColors.white },
  letter: {
    alignSelf: 'stretch',
    alignItems: 'center',
    marginTop: 4,
    padding: 16,
    borderRadius: corner.card,
    backgroundColor: packetColors.letter,
  },
  receivedLabel: { ...font.label, color: packetColors.quietInk },
  amount: {
    fontWeight: '600',
    color: packetColors.ink,
    fontVariant: ['tabular-nums'],
  },
  coin: { ...font.body, fontWeight: '600', color: packetColors.quietInk },
  seal: {
    width: 96,
    height: 96,
    borderRadius: 48,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: packetColors.seal,
  },
  sealText: { fontSize: 20, fontWeight: '600', color: packetColors.ink },
  foot: { alignItems: 'center', gap: 12, paddingHorizontal: 24, paddingTop: 8, paddingBottom: 24 },
  note: { ...font.body, textAlign: 'center', color: packetColors.white },
  mainAction: {
    alignSelf: 'stretch',
    minHeight: 48,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 16,
    borderRadius: corner.control,
    backgroundColor: packetColors.seal,
  },
  mainText: { ...font.large, fontWeight: '600', textAlign: 'center', color: packetColors.ink },
  secondaryAction: { minHeight: 44, justifyContent: 'center', marginBottom: -12 },
  moreText: { ...font.body, color: packetColors.white },
});

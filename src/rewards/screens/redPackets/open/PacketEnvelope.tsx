/*
 * Draws a packet in one of two layouts, chosen by packetStateOf. A closed packet has a seal that
 * calls onOpen, and the other states take their texts and buttons from stateContents. Nothing is
 * opened or stored here: the parent passes a new packet and result after the opening, and the next
 * render picks the other layout. Buttons of the second layout close the dialog before they lead
 * elsewhere.
 */
import { Text, View } from 'react-native';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { navigate } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { useBusy } from '@/change/busy';
import { isolatedName } from '@/community/people/isolatedName';
import { UserAvatar } from '@/community/views/UserAvatar';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { LoadingRing } from '@/component/loading/LoadingRing';
import { useDialogTitleId } from '@/component/overlay/dialogTitle';
import {
  type OpenedPacket,
  packetOpenLockKey,
  type PacketState,
  packetStateOf,
} from '@/rewards/redPackets/openPacket';
import type { RedPacket } from '@/rewards/redPackets/packets';
import { amountFontSize } from '@/rewards/screens/redPackets/components/amountFontSize';
import { Envelope } from '@/rewards/screens/redPackets/components/Envelope';
import { packetColors } from '@/rewards/screens/redPackets/components/packetColors';
import { usePacketMessage } from '@/rewards/screens/redPackets/components/usePacketMessage';
import { chooseProduct } from '@/rewards/screens/redPackets/detail/chooseProduct';
import { dialogStyles as styles } from './dialogStyles';

interface SenderProps {
  packet: RedPacket;
  /** Set if the sender's name is the title of the dialog. */
  titleId?: string;
}

/**
 * With a titleId, the line about the sender is styled as a title and names the dialog. Without
 * one, it is a plain line above another title.
 */
const Sender = ({ packet, titleId }: SenderProps) => {
  const st = useStr();
  // The fallback comes after isolatedName, so it applies when that returns an empty text.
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

/**
 * Only rendered in the `taken` state, where the packet is expected to have an ownAmount.
 */
const ReceivedAmount = ({ packet: { ownAmount, coin } }: { packet: RedPacket }) => {
  const st = useStr();
  const num = useNum();
  // Formatted once, so that the font size is chosen from exactly the text that is shown.
  const amount = num(ownAmount, { of: coin });
  return (
    <View style={styles.letter}>
      <Text style={styles.receivedLabel}>{st('red_packet_you_got')}</Text>
      <Text style={[styles.amount, amountFontSize(amount, 36)]}>{amount}</Text>
      <Text style={styles.coin}>{coin}</Text>
    </View>
  );
};

/**
 * A button's text and what a tap on it does. `open` has no parameters, as the packet is already
 * bound when the action is created.
 */
interface PacketAction {
  text: PlainMessageId;
  open: () => void;
}

/**
 * What the envelope shows in one state. Without a title, the sender's message stays and the line
 * about the sender names the dialog.
 */
interface StateContent {
  /** Replaces the sender's message. */
  title?: PlainMessageId;
  note?: PlainMessageId;
  /**
   * A function, because the table of states is created once, before any packet is known. It is
   * required, so each state in the table offers a next step.
   */
  mainAction: (packet: RedPacket) => PacketAction;
  secondaryAction?: (packet: RedPacket) => PacketAction;
}

const seeDetail = ({ token }: RedPacket) => navigate('RedPacketDetail', { redPacketToken: token });
/**
 * Ignores the packet, which TypeScript accepts for a mainAction. `as const` keeps the text a
 * literal type, where a plain string wouldn't fit PlainMessageId.
 */
const offerOwnPacket = () =>
  ({ text: 'red_packet_send_own', open: () => navigate('RedPacketCreation') }) as const;

/** Texts and buttons of packets that can't be opened. */
const stateContents: Record<Exclude<PacketState, 'closed'>, StateContent> = {
  // The user has already received a share.
  taken: {
    note: 'red_packet_in_account',
    // chooseProduct takes the coin and ownAmount from the packet, so the suggestions know what was
    // received.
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

/**
 * Adds the handlers to the packet and its result. The result is absent until the user has opened
 * the packet in this dialog.
 */
interface Props extends OpenedPacket {
  onClose: () => void;
  /**
   * Called by the seal. The parent decides what it does, such as asking guests to sign in first.
   */
  onOpen: () => void;
}

/**
 * A red packet, drawn as an envelope. Red packets are gifts of money: a user shares a link, and the first users who open it receive
 * a share each. If the user can open the packet, its seal is a button. Otherwise, the envelope shows the state of the packet, such
 * as the received amount, and buttons for what to do next.
 */
export const PacketEnvelope = ({ packet, result, onClose, onOpen }: Props) => {
  const st = useStr();
  const titleId = useDialogTitleId();
  // Only adds a note in the footer. The seal stays enabled for guests.
  const isGuest = !useAccountInfoUserId();
  // The busy state is found by a key made from the token, not passed as a prop. It disables the
  // seal while the packet is being opened, so a second tap does nothing.
  const isBusy = useBusy(packetOpenLockKey(packet.token));
  // Called before the early return, and even for states whose title replaces the message, as hooks
  // must run in the same order on every render.
  const message = usePacketMessage(packet);
  const packetState = packetStateOf({ packet, result });
  // Closing comes first. If the action only navigated, useRedPacketOpen would keep its token, and
  // the dialog would reappear when the user returns to the page.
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

  // `closed` has returned above, so the state is a key of the table here. A state newly added to
  // PacketState doesn't compile until the table has an entry for it.
  const { title, note, mainAction, secondaryAction } = stateContents[packetState];
  const action = mainAction(packet);
  // Undefined in states with a single button, which leaves out the second one.
  const lowerAction = secondaryAction?.(packet);
  // titleId goes to exactly one element: the title if the state has one, otherwise the line about
  // the sender.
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

/*
 * Loads a packet by its token and shows it in a dialog, where a tap on the seal opens it. The
 * loaded packet is displayed until an opening is accepted. From then on, the reply kept in
 * openedPacket replaces it, without another request from here. Guests are sent to sign in instead.
 * If the outcome of an opening is unknown, a message with a retry button takes the place of the
 * packet.
 */
import X from 'lucide-react-native/icons/x';
import { type ReactNode, useState } from 'react';
import { ActivityIndicator, Text, View } from 'react-native';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { GotoSignInOrSignUpPage } from '@/account/state/signNavigation';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { errorReason } from '@/component/loading/errorReason';
import { CenterDialog } from '@/component/overlay/CenterDialog';
import { useQuery } from '@/network/query/useQuery';
import { type OpenedPacket, openPacket } from '@/rewards/redPackets/openPacket';
import { isUnknownPacket, RedPacketParseError as showPacketError } from '@/rewards/redPackets/packetErrors';
import { packetDetail } from '@/rewards/redPackets/packets';
import { Envelope } from '@/rewards/screens/redPackets/components/Envelope';
import { packetColors } from '@/rewards/screens/redPackets/components/packetColors';
import { dialogStyles as styles } from './dialogStyles';
import { PacketEnvelope } from './PacketEnvelope';

interface EmptyEnvelopeProps {
  children: ReactNode;
  /**
   * Without it, there is no button, as while loading. Its result is ignored.
   */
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

/**
 * The state below belongs to one token. useRedPacketOpen uses the token as the key, so another
 * packet starts with fresh state instead of the previous reply.
 */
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
  // The loaded packet is wrapped without a result, so it has the same shape as a reply. Undefined
  // until one of them exists.
  const displayedPacket = openedPacket ?? (packet && { packet });

  // Returns to this packet after the user has signed in or up.
  const signUp = () =>
    GotoSignInOrSignUpPage(undefined, {
      // This route calls the token gift_box_token, unlike the routes that take redPacketToken.
      signSuccessCallback: () => navigate('RedPacket', { gift_box_token: redPacketToken }),
    });
  const open = () =>
    void openPacket(redPacketToken, (outcome) => {
      // Set for each outcome, so a later accepted or rejected one also clears the message.
      setOutcomeUnknown(outcome.status === 'unknown');
      if (outcome.status === 'accepted') setOpenedPacket(outcome.reply);
      // A rejection changes no packet, so the envelope stays as it is behind the error.
      if (outcome.status === 'rejected') showPacketError(st, outcome.error);
    });
  // The reloaded packet shows whether the user has received a share.
  const retryLoading = () => {
    // Without this, content() would keep showing the message after the reload, as it checks this
    // flag first.
    setOutcomeUnknown(false);
    return refetch();
  };

  // The order of the checks matters. An unknown outcome comes first, because the loaded packet
  // still exists and would show its seal again. The packet comes before the error, so a failed
  // reload doesn't hide a packet that is already there. With neither packet nor error, it is still
  // loading.
  const content = () => {
    if (isOutcomeUnknown)
      return (
        <EmptyEnvelope retry={retryLoading}>
          <Text style={styles.problem}>{st('red_packet_open_unknown')}</Text>
        </EmptyEnvelope>
      );
    if (displayedPacket)
      return <PacketEnvelope {...displayedPacket} onClose={onClose} onOpen={isGuest ? signUp : open} />;
    if (!error)
      return (
        <EmptyEnvelope>
          <ActivityIndicator aria-label={st('common_loading')} color={packetColors.white} />
        </EmptyEnvelope>
      );
    // No retry here, as the same token would be looked up again.
    if (isUnknownPacket(error))
      return (
        <EmptyEnvelope>
          <Text style={styles.problem}>{st('red_packet_error_none')}</Text>
        </EmptyEnvelope>
      );
    // The reason can be empty. Boolean keeps an empty text from landing directly in a View, as
    // React Native expects texts inside Text.
    const reason = errorReason(error, st);
    return (
      <EmptyEnvelope retry={refetch}>
        <Text style={styles.problem}>{st('list_load_failed_empty')}</Text>
        {Boolean(reason) && <Text style={styles.reason}>{reason}</Text>}
      </EmptyEnvelope>
    );
  };

  // The close button comes last, so it is drawn above the envelope, and it is there in every
  // state, including loading and errors.
  return (
    <CenterDialog theme={theme} onCancel={onClose} style={styles.dialog}>
      {content()}
      <TouchableOpacity aria-label={st('common_close')} onPress={onClose} style={styles.close}>
        <X size={24} color={packetColors.white} />
      </TouchableOpacity>
    </CenterDialog>
  );
};

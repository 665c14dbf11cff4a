import type { PacketDirection } from '@/rewards/redPackets/packets';

declare module '@/base/route/params' {
  interface RouteParams {
    /** Shows a packet, which a tap opens. */
    RedPacket: { gift_box_token?: string } | undefined;
    RedPacketCreateResult: { redPacketToken: string };
    RedPacketDetail: { redPacketToken: string };
    /** The list to begin with. */
    RedPacketRecords: { kind?: PacketDirection } | undefined;
  }
}

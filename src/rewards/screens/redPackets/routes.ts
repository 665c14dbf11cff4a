import type { PacketDirection } from '@/rewards/redPackets/packets';

declare module '@/base/route/params' {
  interface RouteParams {
    /** Page for opening packets. With a code, it shows that packet, but doesn't open it yet. */
    RedPacket: { gift_box_token?: string } | undefined;
    RedPacketCreateResult: { redPacketToken: string };
    /** Amounts and recipients of a packet. */
    RedPacketDetail: { redPacketToken: string };
    /** List to show first. */
    RedPacketRecords: { kind?: PacketDirection } | undefined;
  }
}

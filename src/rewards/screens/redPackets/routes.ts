import type { PacketDirection } from '@/rewards/redPackets/packets';

declare module '@/base/route/params' {
  interface RouteParams {
    /** Shows the packet, without opening it. */
    RedPacket: { gift_box_token?: string } | undefined;
    RedPacketCreateResult: { redPacketToken: string };
    RedPacketDetail: { redPacketToken: string };
    /** List to show first. */
    RedPacketRecords: { kind?: PacketDirection } | undefined;
  }
}

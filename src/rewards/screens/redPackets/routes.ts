import type { PacketDirection } from '@/rewards/redPackets/packets';

declare module '@/base/route/params' {
  interface RouteParams {
    /** Page for opening packets. With the code of a packet, it shows that one, but doesn't open it yet. */
    RedPacket: { gift_box_token?: string } | undefined;
    /** Shown after a packet was created. `redPacketToken`: the packet's code, as in `gift_box_token`. */
    RedPacketCreateResult: { redPacketToken: string };
    /** Amounts and recipients of a packet. */
    RedPacketDetail: { redPacketToken: string };
    /** List to show first. */
    RedPacketRecords: { kind?: PacketDirection } | undefined;
  }
}

import type { Service } from '../core/service';
import { packetPageService } from './packetPage';
import { packetServices } from './packetService';
import { packetSwitch } from './packetSwitch';

/** Gifts of coins among users. */
export const redPacketServices: Service[] = [...packetServices, packetPageService, packetSwitch];

// Lists the simulated services for red packets.

import type { Service } from '../../core/service';
import { packetPageService } from './packetPage';
import { packetServices } from './packetService';
import { packetSwitch } from './packetSwitch';

/** Red packets, the web page behind their links, and a sandbox switch that lets other users open them. */
export const redPacketServices: Service[] = [...packetServices, packetPageService, packetSwitch];

/*
 * Gathers the services around red packets into one list of the Service type.
 */
import type { Service } from '../core/service';
import { packetPageService } from './packetPage';
import { packetServices } from './packetService';
import { packetSwitch } from './packetSwitch';

export const redPacketServices: Service[] = [...packetServices, packetPageService, packetSwitch];

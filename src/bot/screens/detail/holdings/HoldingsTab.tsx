/*
 * Renders nothing, whatever bot the tab is given.
 */
import type { TabProps } from '@/bot/detail/BotDetail';

export const HoldingsTab = (_props: TabProps) => null;

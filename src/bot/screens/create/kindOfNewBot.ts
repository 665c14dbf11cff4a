import type { BotKind } from '@/bot/create/BotKind';
import type { CreateBotParams } from '@/bot/create/createParams';
import { findBotKind, kindOfOrder } from './botKinds';
import { isPresetGrid } from './readyMade/kind';

/** The bot whose settings are the initial ones, if the user copies one or creates it again. */
export const copiedBotOf = ({ params }: CreateBotParams) => params?.value.order;

/** Kind of the new bot, which determines the form. Undefined if there is no form for it. */
export const kindOfNewBot = (params: CreateBotParams): BotKind | undefined => {
  const requestedKind = findBotKind(params.botType);
  const copiedBot = copiedBotOf(params);
  const copiedKind = copiedBot && kindOfOrder(copiedBot);
  if (!requestedKind || !copiedKind) return requestedKind ?? copiedKind;
  // Preset grids have the type of a regular grid, but a form of their own.
  if (isPresetGrid(requestedKind.key)) return requestedKind;
  // Several kinds can have the same type: "martingale" stands for bots with one coin and with several. The copied bot then decides.
  return requestedKind.type === copiedKind.type ? copiedKind : requestedKind;
};

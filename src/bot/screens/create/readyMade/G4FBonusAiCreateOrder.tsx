import { useParams } from '@/base/route/useParams';
import { BotCreation } from '@/bot/screens/create/CreateBotPage';
import { presetGrids } from './kind';

/** Creates a futures grid that is paid for by a bonus. */
export default function G4FBonusAiCreateOrder() {
  const { bonusInfo } = useParams('G4FBonusAiCreateOrder') ?? {};
  return <BotCreation params={{ botType: presetGrids.bonus, botParams: { bonusInfo } }} />;
}

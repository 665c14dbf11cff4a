import { useParams } from '@/base/route/useParams';
import { BotCreation } from '@/bot/screens/create/CreateBotPage';
import { presetGrids } from './kind';

/** A futures grid that a bonus pays for. */
export default function G4FBonusAiCreateOrder() {
  const { bonusInfo } = useParams('G4FBonusAiCreateOrder') ?? {};
  return <BotCreation params={{ botType: presetGrids.bonus, botParams: { bonusInfo } }} />;
}

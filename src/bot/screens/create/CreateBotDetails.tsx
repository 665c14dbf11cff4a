import { useParams } from '@/base/route/useParams';
import { BotCreation } from './CreateBotPage';
import { SharedBotCreation } from './SharedBotCreation';

/** Creates a bot, optionally with the settings of a shared or existing one. */
export default function CreateBotDetails() {
  const params = useParams('CreateBotDetails') ?? {};
  const { shareId } = params;
  return shareId ? <SharedBotCreation key={shareId} shareId={shareId} /> : <BotCreation params={params} />;
}

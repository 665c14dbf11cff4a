import { useParams } from '@/base/route/useParams';
import { BotCreation } from './CreateBotPage';
import { SharedBotCreation } from './SharedBotCreation';

/** A new bot, from the start or like one that is there. */
export default function CreateBotDetails() {
  const params = useParams('CreateBotDetails') ?? {};
  const { shareId } = params;
  return shareId ? <SharedBotCreation key={shareId} shareId={shareId} /> : <BotCreation params={params} />;
}

import { map } from 'rxjs';
import { accountInfo } from '@/account/state/accountInfo';
import { tellEndOf } from '@/community/reactions/errorTexts';
import { change } from '@/component/change/change';
import { findSent } from '@/component/change/findSent';
import { type Data, recordsOf } from '@/trade_api/orders/fields';
import { given, hosts, question, sendChange } from '@/trade_api/requests';
import type { Named } from '../record';

/**
 * Says something about a published bot, also with pictures on our servers. Its leader can say it of something that was done,
 * named by its entry.
 */
export const sayBelow = ({ id, type }: Named, text: string, about?: string, images?: readonly string[]) =>
  change({
    thing: `community/bot/${id}`,
    what: 'say',
    choice: { text, about, images },
    steps: (choice, { send }) =>
      send(
        (once) =>
          sendChange<Data>(
            `${hosts().kolFApi}/order_feed`,
            {
              hm_order_id: id,
              hm_order_type: type,
              content: choice.text,
              ...given({ feed_id: choice.about, images: choice.images }),
            },
            { once },
          ),
        (sent) =>
          question<Data>(`${hosts().kolFApi}/order_discuss_list`, { hm_order_id: id }).pipe(
            map(({ list }) => {
              const entries = recordsOf(list);
              // What was done has its own time: only its words are new.
              if (choice.about)
                return entries.find(
                  ({ feed_id, content }) => feed_id === choice.about && content === choice.text,
                );
              return findSent(
                entries,
                sent,
                { id: 'feed_id', ownId: 'client_order_id', time: 'create_time' },
                { user_id: accountInfo.read().userId, content: choice.text },
              );
            }),
          ),
      ),
    tell: tellEndOf(),
  });

import { readStoredList, writeStoredList } from './storedList';
import { type RequestWithFollowUp, type StoredFollowUp, updateRequests } from './storedRequests';

// A follow-up is the step after an accepted request, such as setting the stop-loss of a new order. It is stored, so that it still
// runs if the app is closed before.

/** A follow-up as earlier versions of the app have stored it: apart from its request. */
interface OldFollowUp
  extends StoredFollowUp, Pick<RequestWithFollowUp, 'id' | 'since' | 'time' | 'key' | 'reply'> {}

/** Moves old follow-ups to their requests. `key`: any storage key of the user. */
export const moveOldFollowUps = async (key: string): Promise<void> => {
  const list = `followUps${key}`;
  for (const { id, since, time, key: requestKey, reply, ...followUp } of readStoredList<OldFollowUp>(list))
    await updateRequests(requestKey, (requests) => {
      // Earlier versions removed accepted requests. This stands for a removed one: its kind and choice only matter for retries of
      // pending requests, so any values will do.
      const accepted = {
        id,
        since,
        time,
        what: 'futures.exits',
        chosen: '',
        step: '',
        isRead: true,
      } as const;
      const request = requests.find((one) => one.id === id) ?? accepted;
      return [...requests.filter((one) => one !== request), { ...request, reply, followUp }];
    });
  await writeStoredList(list, []);
};

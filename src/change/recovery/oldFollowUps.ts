import { readStoredList, writeStoredList } from './storedList';
import { type RequestWithFollowUp, type StoredFollowUp, updateRequests } from './storedRequests';

/** A follow-up as earlier versions of the app have stored it: apart from its request. */
interface OldFollowUp
  extends StoredFollowUp, Pick<RequestWithFollowUp, 'id' | 'since' | 'time' | 'key' | 'reply'> {}

/** Moves old follow-ups to their requests. `key`: any storage key of the user. */
export const moveOldFollowUps = async (key: string): Promise<void> => {
  const list = `followUps${key}`;
  for (const { id, since, time, key: requestKey, reply, ...followUp } of readStoredList<OldFollowUp>(list))
    await updateRequests(requestKey, (requests) => {
      // Requests were removed once accepted. Their intent isn't needed any more.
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

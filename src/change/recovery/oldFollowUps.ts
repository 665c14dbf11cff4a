import { type FollowUpOnDevice, parseFollowUp, type RequestOnDevice } from './requestFormat';
import { readStoredList, writeStoredList } from './storedList';
import { updateRequests } from './storedRequests';

// A follow-up is the step after an accepted request, such as setting the stop-loss of a new order. It is stored, so that it still
// runs if the app is closed before.

/** A follow-up as earlier versions of the app have stored it: apart from its request. */
interface OldFollowUp extends FollowUpOnDevice, Pick<RequestOnDevice, 'id' | 'since' | 'time' | 'reply'> {
  /** Storage key of the request. */
  key: string;
}

/** Moves old follow-ups to their requests. `userKey`: storage key with an empty lock key, so `/` and the user id. */
export const moveOldFollowUps = async (userKey: string): Promise<void> => {
  const list = `followUps${userKey}`;
  for (const { id, since, time, key: requestKey, reply, ...followUp } of readStoredList<OldFollowUp>(list))
    await updateRequests(requestKey, (requests) => {
      // Earlier versions removed accepted requests. This stands for a removed one: its kind and choice only matter for retries of
      // pending requests, so any values will do.
      const accepted = {
        id,
        since,
        time,
        kind: 'futures.exits',
        fingerprint: '',
        step: '',
        waitsFor: 'followUp',
      } as const;
      const request = requests.find((one) => one.id === id) ?? accepted;
      return [
        ...requests.filter((one) => one !== request),
        { ...request, reply, followUp: parseFollowUp(followUp) },
      ];
    });
  await writeStoredList(list, []);
};

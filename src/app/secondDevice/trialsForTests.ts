import type { ChangeKind } from '@/change/recovery/changeKinds';
import type { ChangeOutcome } from '@/change/reportOutcome';

// The files of this folder describe trials for `secondDevice.test`. In each trial, a user opens a form on one device, then another
// device changes one value of the same record, and then the user confirms:
//
// - `outdatedBy`: if the user relied on the old value, the form is outdated, and must send nothing. The user opens it again, which
//   shows the new value, and confirms the same choice.
// - `keeps`: otherwise, the form is sent at once, but must not overwrite the new value.
//
// Both list the changes of the other device, by the name of the value.

export interface Trial {
  /** Opens the form with the current record, and fills it in. Returns the function that its button calls. */
  open: () => Promise<() => Promise<ChangeOutcome>>;
  /** The values that the server stores. */
  read: () => Promise<object>;
  /** The stored values after the confirmation. `before`: those right before it. */
  expected: (before: object) => object;
  /** Changes of values that the user relied on: nothing may be sent until the user has opened the form again. */
  outdatedBy?: Record<string, () => Promise<unknown>>;
  /** Changes of fields that the user didn't touch: they have to stay as the other device set them. */
  keeps?: Record<string, () => Promise<unknown>>;
}

/** Confirms a form as soon as it is open, as the other device does. Takes the result of a function such as `Trial.open`. */
export const submit = async <Outcome>(form: Promise<() => Promise<Outcome>>): Promise<Outcome> => {
  const confirm = await form;
  return confirm();
};

/** What trials can change in the sandbox. */
export interface Sandbox {
  /** Changes a part of the sandbox, such as its clock. */
  simulate: (name: string, to: object) => Promise<unknown>;
  /** Multiplies the price of a coin by a factor. */
  movePrice: (coin: string, factor: number) => Promise<unknown>;
}

/** Starts a trial with a record of its own. `undefined` for kinds that rely on nothing. */
export type StartTrial = ((sandbox: Sandbox) => Promise<Trial>) | undefined;

/** The trials of an area by kind of change, and by name if a kind has several. A missing kind doesn't compile. */
export type AreaTrials<Area extends string> = Record<
  Extract<ChangeKind, `${Area}.${string}`>,
  StartTrial | Record<string, StartTrial>
>;

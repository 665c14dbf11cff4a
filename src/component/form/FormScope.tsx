import { Fragment, type ReactNode, use, useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { Choices, useRestoredChoices, useSavedChoices } from './savedChoices';
import { DraftScope } from './useFieldDraft';
import { TypedTexts } from './useTypedText';

// Forms have two kinds of state: texts that the user has typed, such as prices and amounts, and choices, such as side, unit and tab.
// Both are restored after a reload of the page. Two events replace the form by a new one:
//
//     The user selects another pair                  new `key`       typed texts are discarded, choices stay
//     Another device changes the edited record       new `version`   what the user has changed stays, all else is the latest record

/** Returns a function that returns true while a new `version` of the form mounts its fields, and false from then on. */
const useRestartCheck = (version: number) => {
  const completeVersion = useRef(version);
  const isRestarting = useCallback(() => completeVersion.current !== version, [version]);
  // React runs the effects of children first, so all fields are mounted now.
  useEffect(() => {
    completeVersion.current = version;
  }, [version]);
  return isRestarting;
};

interface Props {
  /** Coin, pair or card that typed texts belong to, see `DraftScope`. */
  subject?: string;
  /** From `useFormKey`: changes when the form has to start again with the latest record. Typed texts then stay. */
  version?: number;
  children: ReactNode;
}

/**
 * Holds the choices of a page or sheet. Place it above each `key` and condition that replaces a form. All forms below it share
 * choices of the same name.
 */
export const FormScope = ({ subject = '', version = 0, children }: Props) => {
  const choices = useRestoredChoices();
  const [textsAndFields] = useState(() => ({ texts: new Map<string, string>(), fields: new Set<string>() }));
  const isRestarting = useRestartCheck(version);
  const typedTexts = useMemo(() => ({ ...textsAndFields, isRestarting }), [textsAndFields, isRestarting]);
  return (
    <Choices value={choices}>
      <TypedTexts value={typedTexts}>
        <DraftScope value={subject}>
          <Fragment key={version}>{children}</Fragment>
        </DraftScope>
      </TypedTexts>
    </Choices>
  );
};

/**
 * Like `useState`, but the value outlives the form, see `FormScope`. It must be serializable. If the form starts again with the
 * latest record, a value that the user has changed stays. Otherwise, it becomes `initial`, which comes from that record.
 */
export const useChoice = <Value,>(name: string, initial: Value) => {
  const choices = use(Choices);
  const isRestarting = use(TypedTexts)?.isRestarting;
  const [initialAtMount] = useState(() => initial);
  // Saved as a choice of its own: whether the user has changed the value.
  const isChangedName = `${name}/isChanged`;
  const [value, setValue] = useState(() => {
    if (!choices?.has(name)) return initial;
    const isUnchanged = choices.get(isChangedName) === false;
    if (isUnchanged && isRestarting?.()) return initial;
    return choices.get(name) as Value;
  });
  useSavedChoices({ [name]: value, [isChangedName]: value !== initialAtMount });
  return [value, setValue] as const;
};

/**
 * Like `useState` for the values of a whole form. Those in `names` are choices, which stay for the next form. The others start anew
 * with each form.
 */
export const useFormDraft = <Draft extends object>(
  names: readonly (keyof Draft & string)[],
  getInitial: () => Draft,
) => {
  const choices = use(Choices);
  const [draft, setDraft] = useState(() => {
    const saved = names.filter((name) => choices?.has(name)).map((name) => [name, choices?.get(name)]);
    return { ...getInitial(), ...(Object.fromEntries(saved) as Partial<Draft>) };
  });
  useSavedChoices(Object.fromEntries(names.map((name) => [name, draft[name]])));
  return [draft, setDraft] as const;
};

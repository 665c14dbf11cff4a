import { useState } from 'react';

interface Options<Values> {
  /** Changes after the first render are ignored. */
  initialValues: Values;
  /** Returns an entry for each invalid field. */
  validate?: (values: Values) => object;
  /** Submits the form, and reports its own errors. */
  onFinished: (values: Values) => unknown;
}

/** A form's values and state, as used by its views. */
export interface ActionForm<Values> {
  values: Values;
  /** Errors of the last submission. Fields show their own errors while they are invalid. */
  errors: object;
  isPending: boolean;
  setValues: (changedValues: Partial<Values>) => void;
  submit: () => Promise<void>;
}

/** State of a form. Its values are validated before `onFinished` is called. */
export const useActionForm = <Values extends object>({
  initialValues,
  validate,
  onFinished,
}: Options<Values>): ActionForm<Values> => {
  const [values, updateValues] = useState(initialValues);
  const [errors, setErrors] = useState<object>({});
  const [isPending, setPending] = useState(false);
  const submit = async () => {
    setPending(true);
    try {
      const foundErrors = validate?.(values) ?? {};
      if (Object.keys(foundErrors).length === 0) await onFinished(values);
      setErrors(foundErrors);
    } finally {
      setPending(false);
    }
  };
  const setValues = (changedValues: Partial<Values>) =>
    updateValues((current) => ({ ...current, ...changedValues }));
  return { values, errors, isPending, setValues, submit };
};

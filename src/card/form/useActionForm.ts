import { useState } from 'react';

interface Options<Values> {
  /** Read once. */
  initialValues: Values;
  /** One entry for each field that can't be sent; none where all can. */
  validate?: (values: Values) => object;
  onFinished: (values: Values) => unknown;
}

/** What views need of a form: theirs may have more fields than they draw. */
export interface ActionForm<Values> {
  values: Values;
  /** What stopped the last submission. Fields tell what is wrong with them as long as there is something. */
  errors: object;
  isPending: boolean;
  setValues: (part: Partial<Values>) => void;
  submit: () => Promise<void>;
}

/** The values of a form, which are checked before anything is done with them. */
export const useActionForm = <Values extends object>({
  initialValues,
  validate,
  onFinished,
}: Options<Values>): ActionForm<Values> => {
  const [values, keep] = useState(initialValues);
  const [errors, setErrors] = useState<object>({});
  const [isPending, setPending] = useState(false);
  const submit = async () => {
    setPending(true);
    try {
      const found = validate?.(values) ?? {};
      if (Object.keys(found).length === 0) await onFinished(values);
      setErrors(found);
    } finally {
      setPending(false);
    }
  };
  const setValues = (part: Partial<Values>) => keep((now) => ({ ...now, ...part }));
  return { values, errors, isPending, setValues, submit };
};

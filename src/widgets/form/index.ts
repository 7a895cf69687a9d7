import { ChoiceField } from './choice-field';
import { DateField } from './date-field';
import { Form } from './form';
import { PickerField } from './picker-field';
import { TextField } from './text-field';
import { TickField } from './tick-field';

/** What the user fills in. */
export const FORM = [ChoiceField, DateField, Form, PickerField, TextField, TickField] as const;

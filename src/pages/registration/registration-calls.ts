import type { Coded } from '../../core/records/patient';
import { repositoryCall } from '../../core/server/call';

/** A title belongs to "M", to "F", or to anybody. */
export interface Title extends Coded {
  linkedGender?: string;
}

/** A kind of identifier, with what its numbers look like. */
export interface IdentifierType extends Coded {
  /** Every patient needs one of this type. */
  mandatory?: boolean;
  controls?: { minLength?: number; maxLength?: number };
}

export interface City {
  cityCode: string;
  cityDesc: string;
  stateCode: string;
  stateDesc: string;
}

/** A town of a pincode. */
export interface PincodeRow extends City {
  townCode?: string;
  townDesc?: string;
  pinCodeId?: string;
  isValidPincode?: boolean;
}

export interface Country {
  countryCode: string;
  countryDesc: string;
}

/** A list of the facility that hardly ever changes. */
const codeList = <Row extends Coded>(path: string, master: string) =>
  repositoryCall<object, { codes?: Row[] }>('method_masters', path, { fixed: { master } });

export const getTitles = codeList<Title>('/getMasters', 'personTitle');
export const getIdentifierTypes = codeList<IdentifierType>('/getMasters', 'altIdTypes');
export const getRelations = codeList<Coded>('/getRelationsList', 'relationsList');

export const listCities = repositoryCall<object, City[]>('method_masters', '/citycodes', { bare: true });
export const listCountries = repositoryCall<object, Country[]>('method_masters', '/countrycodes', {
  bare: true,
});

/** The towns of a pincode; none when it is not known. */
export const findPincode = repositoryCall<{ pincode: string }, PincodeRow[]>('method_masters', '/pincheck', {
  bare: true,
});

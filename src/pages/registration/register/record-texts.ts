import { pageServer } from '../../../core/server/server';
import { findPincode, getTitles, listCities, listCountries, type City } from '../registration-calls';
import { codeLists } from './code-lists';
import type { Signup } from './signup';

/**
 * Gives a page its way to put the texts beside the codes of a record: `nameCodes = codeNamer()`. A code whose list
 * cannot be had, or lacks it, stands for itself.
 */
export function codeNamer(): (signup: Signup) => Promise<void> {
  const server = pageServer();
  const codeList = codeLists();
  const quietly = { tell: 'log' } as const;

  const title = async ({ prefix }: Signup) => {
    if (!prefix.code) return;
    const row = (await codeList(getTitles, quietly))?.find(({ code }) => code === prefix.code);
    Object.assign(prefix, row ?? { desc: prefix.code });
  };

  const country = async ({ nationality }: Signup) => {
    if (!nationality.code) return;
    const { data = [] } = (await server.ask(listCountries, {}, quietly)) ?? {};
    const row = data.find(({ countryCode }) => countryCode === nationality.code);
    nationality.desc = row?.countryDesc ?? nationality.code;
  };

  const city = async (signup: Signup) => {
    const { code } = signup.city;
    if (!code) return;
    const { data = [] } = (await server.ask(listCities, {}, quietly)) ?? {};
    const isIt = ({ cityCode, cityDesc }: City) => cityCode === code || cityDesc === code;
    const { cityCode, cityDesc, stateCode, stateDesc } = data.find(isIt) ?? {};
    signup.city = { code: cityCode ?? code, desc: cityDesc ?? code };
    signup.state = { code: stateCode ?? signup.state.code, desc: stateDesc ?? signup.state.code };
  };

  const town = async ({ town, pincode }: Signup) => {
    if (!town.code) return;
    const rows = pincode.desc && (await server.ask(findPincode, { pincode: pincode.desc }, quietly))?.data;
    const row = rows ? rows.find(({ townCode }) => townCode === town.code) : undefined;
    town.desc = row?.townDesc ?? town.code;
  };

  return async (signup) => {
    await Promise.all([title, country, city, town].map((name) => name(signup)));
  };
}

import { computed, ref } from 'vue'
import type { Id } from '../../api/endpoint'
import { queryProductRecommendAndColour } from '../../api/mall'
import { outlastReload } from '../../shared/forms/outlastReload'
import { record } from '../../shared/record'

/** Which of a product's colours and specifications the buyer takes, and how many. The first ones are chosen at the start. */
export function productChoice(productId: Id) {
  const rules = record(() => queryProductRecommendAndColour({ productId }), { quiet: true }) // the page says it when the product is gone
  const colour = ref(0)
  const rule = ref(0)
  const num = ref(1)
  outlastReload({ colour, rule, num })

  const colours = computed(() => (rules.value.value?.ifHaveColour === 1 && rules.value.value.list) || [])
  const shown = computed(() => (rules.value.value?.ifHaveColour === 1 ? colours.value[colour.value]?.productSpecification : rules.value.value?.list) ?? [])

  function chooseColour(n: number) {
    colour.value = n
    rule.value = 0
  }

  /** What goes to the confirmation page. */
  const chosen = computed(() => {
    const row = shown.value[rule.value]
    return row && {
      ruleImg: row.lbResultImg,
      ruleMoney: row.lbProductMoney,
      lbProductId: row.id,
      choseRule: row.lbProductSpecification,
      choseColor: row.lbProductColour ?? colours.value[colour.value]?.lbProductColour,
      num: num.value,
      ifHaveColour: rules.value.value!.ifHaveColour,
    }
  })
  return { rules, colours, colour, chooseColour, shown, rule, num, chosen }
}

export type ProductChoice = ReturnType<typeof productChoice>
export type Chosen = NonNullable<ProductChoice['chosen']['value']>

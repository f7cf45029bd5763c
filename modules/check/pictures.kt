package com.tovi.backoffice.clock

object R {
  object drawable {
    const val clock_notice = 0
  }
}
